/*
 * Plays an enemy's animations in a battle that advances by frames, and reads off what is left on
 * its nodes: colour, position, scale, wobble and whether the shadow is shown. The fixture equips
 * the scene's actor first and then adds the enemy. The tests start an animation or deal damage,
 * let battle.Run pass some time, and compare the look at that moment.
 */
#include "battle/Enemy.h"

#include <gtest/gtest.h>

#include "support/TestBattle.h"

namespace sixfold {
namespace {

// What the player sees of an enemy: where it stands, and in which colour.
class EnemyTest : public testing::Test {
 protected:
  // The renderers and the shadow have to be there before AddEnemy; the shadow is then looked up
  // below the enemy's own node.
  EnemyTest() {
    Node* actor = battle.Scene().GetNode().Find("EnemyActor");
    actor->Add<SpriteRenderer>();
    Node::Create("Shadow", actor)->Add<SpriteRenderer>();
    foe = battle.AddEnemy({.aptitude = CharacterAttributesConfig{.Constitution = 100}});
    shadow = foe->GetNode().Find("Shadow");
  }
  Color Look() const { return foe->GetSpriteRenderer()->GetColor(); }
  Vec2 Place() const { return foe->GetNode().LocalPosition(); }

  TestBattle battle{TestBattle::Pace::Frames};
  Enemy* foe;
  Node* shadow;
};

TEST_F(EnemyTest, SlidesIn) {
  foe->PrepareEntrance();
  EXPECT_EQ(Look().a, 0);
  EXPECT_GT(Place().x, 1);
  EXPECT_FALSE(shadow->Active());
  foe->PlayEntrance(0.5f);
  // 0.45 s is just short of the 0.5 given to PlayEntrance, so nothing shows yet; by 0.95 s the
  // slide is over.
  battle.Run(0.45);
  EXPECT_EQ(Look().a, 0);
  battle.Run(0.5);
  EXPECT_EQ(Look(), kWhite);
  EXPECT_EQ(Place(), Vec2());
  EXPECT_TRUE(shadow->Active());
}

TEST_F(EnemyTest, TurnsRedWhenHitAndStaysHidden) {
  foe->GetBuffController().AddBuff(BuffId::ActCute, foe, foe, 3);
  EXPECT_EQ(Look().a, Character::kHiddenVisualAlpha);
  // In the second pass the buffs go while the enemy is still red, so the flash must end at the
  // alpha that holds then, not at the one it began with.
  for (const bool comesOut : {false, true}) {
    foe->TakeDamage(5);
    battle.Run(0.125);
    EXPECT_LT(Look().g, 0.3f);
    if (comesOut) foe->GetBuffController().RemoveAllBuffs();
    battle.Run(0.3);
    EXPECT_EQ(Look(), kWhite.WithAlpha(comesOut ? 1 : Character::kHiddenVisualAlpha));
  }
}

TEST_F(EnemyTest, FadesWhenItFallsAndIsBackWhenRevived) {
  foe->TakeDamage(10'000);
  battle.Run(0.6);
  EXPECT_EQ(Look().a, 0);
  EXPECT_FALSE(shadow->Active());
  foe->Revive(1);
  EXPECT_EQ(Look(), kWhite);
  EXPECT_EQ(Place(), Vec2());
  EXPECT_TRUE(shadow->Active());
}

TEST_F(EnemyTest, TheTrialsBossComesBackAlsoWhileItIsHit) {
  foe->Data()->PromoteToTrialBoss(1000, 0, 0);
  foe->TakeDamage(1000);
  battle.Run(0.2);
  // This hit lands 0.2 s into the fall. Its flash must neither stop the fade nor spoil the white
  // of the return.
  foe->TakeDamage(1);
  battle.Run(0.4);
  EXPECT_EQ(Look().a, 0);
  battle.Run(1);
  EXPECT_EQ(Look(), kWhite);
  EXPECT_EQ(Place(), Vec2());
  EXPECT_TRUE(shadow->Active());
}

TEST_F(EnemyTest, IsCaughtOrSpringsBack) {
  foe->PlayCaptureSeal();
  battle.Run(0.3);
  EXPECT_EQ(foe->GetNode().Scale(), Vec2(0.85f, 0.85f));
  foe->PlayCaptureFailed();
  battle.Run(0.35);
  EXPECT_EQ(foe->GetNode().Scale(), Vec2(1, 1));
  Tween caught = foe->PlayCaptured(0.4f);
  battle.Run(0.45);
  EXPECT_FALSE(caught.Active());
  EXPECT_EQ(foe->GetNode().Scale(), Vec2());
  EXPECT_EQ(Look().a, 0);
}

TEST_F(EnemyTest, EveryStruggleSwingsSidewaysWithNearlyItsFullStrength) {
  for (int struggle = 0; struggle < 20; ++struggle) {
    float widest = 0;
    // Steps of a sixtieth of a second catch the peak of the swing, to whichever side it goes.
    for (const Tween shake = foe->PlayCaptureStruggle(); shake.Active(); battle.Run(1.0 / 60))
      widest = std::max(widest, std::abs(foe->GetNode().wobble.position.x));
    EXPECT_GT(widest, 0.15f);
    EXPECT_LE(widest, 0.25f);
  }
}

}  // namespace
}  // namespace sixfold
