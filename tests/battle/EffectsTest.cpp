/*
 * Follows effects from the skill action that starts them to their disappearance: where they play,
 * how large, for how long and in which drawing order. The battle runs in frames, so an effect
 * lives for real time and can be counted before and after its end. Faulty parameters must leave a
 * message in the log and not hold up the skill.
 */
#include <gtest/gtest.h>

#include "battle/EffectSpawner.h"
#include "battle/actions/SkillAction.h"
#include "engine/core/Log.h"
#include "shell/ui/SelfRotateEffect.h"
#include "shell/ui/SpriteAnimation.h"
#include "support/TestBattle.h"

namespace sixfold {
namespace {

class EffectsTest : public testing::Test {
 protected:
  // Counts running effects by their animations, in the whole world and not just on one fighter.
  static std::vector<SpriteAnimation*> Playing() { return World::Get().FindAll<SpriteAnimation>(); }
  // The seconds that the skill must wait for.
  float Play(SkillActionType type, const char* param, const CharacterList& targets) {
    // Kept in a variable because the duration is asked for after the run has begun.
    const auto action = SkillAction::Create(type, param, 0, ElementType::None);
    hero->Run(action->Run(hero, targets));
    return action->PendingDuration();
  }

  TestBattle battle{TestBattle::Pace::Frames};
  Ally* hero = battle.AddAlly();
  Enemy* foes[3] = {battle.AddEnemy(), battle.AddEnemy(), battle.AddEnemy()};
};

TEST_F(EffectsTest, PlayOnEachLivingTargetAndAreGoneInTime) {
  // Killed beforehand, so only two of the three targets may get an effect.
  foes[1]->TakeDamage(10'000);
  const float seconds = Play(SkillActionType::PlayEffect, "Slash", {foes[0], foes[1], foes[2]});
  ASSERT_EQ(Playing().size(), 2u);
  EXPECT_FLOAT_EQ(seconds, Playing()[0]->GetDuration());
  // Stops just before the end, when both must still play; the next step goes 0.05 past it.
  battle.Run(seconds - 0.05);
  EXPECT_EQ(Playing().size(), 2u);
  battle.Run(0.1);
  EXPECT_EQ(Playing().size(), 0u);
}

TEST_F(EffectsTest, PlayOnTheOwnerWithAnOffsetForAWhile) {
  hero->GetNode().SetWorldPosition({5, 5});
  // The list of targets is empty because "owner" plays it on the caster. The offset moves it from
  // (5, 5) to (6, 3), and the last number replaces the animation's own duration.
  EXPECT_EQ(Play(SkillActionType::PlayEffect, "Slash,owner,1,-2,3.5", {}), 3.5f);
  EXPECT_EQ(Playing().at(0)->GetNode().WorldPosition(), Vec2(6, 3));
}

TEST_F(EffectsTest, PlayOnceOverASide) {
  Play(SkillActionType::PlayRangeEffect, "Slash", {foes[0], foes[1], foes[2]});
  // One effect for the whole side, in the middle of the scene, however many targets there are.
  ASSERT_EQ(Playing().size(), 1u);
  EXPECT_EQ(Playing()[0]->GetNode().Scale(), Vec2(3.2f, 3.2f));  // twice the template's 1.6
  EXPECT_EQ(Playing()[0]->GetNode().WorldPosition(), battle.Scene().CenterPosition());
  // A negative scale is reported, but the effect plays all the same. No time has passed, so the
  // first one still exists and this one is at index 1.
  Play(SkillActionType::PlayRangeEffect, "Slash,-3", {hero});
  EXPECT_TRUE(Log::Has("缩放倍率: -3"));
  EXPECT_EQ(Playing().at(1)->Get<SpriteRenderer>()->layer, SortingLayer::TopUI);
}

TEST_F(EffectsTest, MissingOnesAreSkipped) {
  // Zero seconds, so a skill does not wait for an effect that never plays.
  for (const char* param : {"", "NoSuchEffect"}) EXPECT_EQ(Play(SkillActionType::PlayEffect, param, {hero}), 0);
  Play(SkillActionType::PlaySound, " ", {hero});
  for (const char* told : {"PlayEffect缺少特效路径", "未找到特效预制件: Assets/Prefabs/Effect/NoSuchEffect.prefab",
                           "PlaySound缺少音效路径"})
    EXPECT_TRUE(Log::Has(told)) << told;
}

TEST_F(EffectsTest, KeepTheirInnerOrderAboveTheFighter) {
  Node* effect = Node::Create("Effect");
  auto* back = effect->Add<SpriteRenderer>();
  auto* front = Node::Create("Front", effect)->Add<SpriteRenderer>();
  // The base of 100 is added to each sprite's own order: the back one goes from 0 to 100 and this
  // one from 3 to 103, so it stays in front.
  front->order = 3;
  EffectSpawner::ApplyRenderContext(*effect, EffectRenderUtil::CreateUIContext({}, 100));
  EXPECT_EQ(back->order, 100);
  EXPECT_EQ(front->order, 103);
  EXPECT_EQ(front->layer, SortingLayer::TopUI);

  // Without an animation an effect counts as lasting 1 second; the rotation added next makes it
  // 1.5.
  EXPECT_EQ(EffectSpawner::GetEffectDuration(*effect), 1);
  effect->Add<SelfRotateEffect>();
  EXPECT_EQ(EffectSpawner::GetEffectDuration(*effect), 1.5f);
}

}  // namespace
}  // namespace sixfold
