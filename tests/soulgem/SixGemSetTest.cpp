// What six gems of one element do in a battle.
#include <gtest/gtest.h>

#include "battle/Ally.h"
#include "battle/Enemy.h"
#include "engine/platform/Random.h"
#include "support/Gems.h"
#include "support/TestBattle.h"

namespace sixfold {
namespace {

using enum ElementType;

// Fights one foe with 100000 hp, so a hit point count divided by 1000 reads as a percentage. The
// allies are built by Wearing, and their sets are judged by comparing hits or by reading
// attributes after one event.
struct SixGemSetTest : testing::Test {
  SixGemSetTest() {
    DataManager::InitData();
    foe = battle.AddEnemy({.aptitude = CharacterAttributesConfig{}});
    SetHp(foe, 100000, 100000);
  }
  Ally* Wearing(ElementType element, int count = 6) {
    const auto servant = Player().AddServant("InternMage", 1);
    for (int slot = 0; slot < count; ++slot) WearGem(*servant, {.slot = slot, .element = element});
    Ally* ally = battle.AddAlly({.uid = servant->uid});
    ally->Data()->BindServant(servant, false);
    return ally;
  }
  static void SetHp(Character* fighter, int hp, int maxHp) {
    // The attributes are copied before they are baked into themselves, so the source stays whole
    // while the target is written.
    fighter->BattleAttributes().BakeSnapshotFrom(CharacterAttributes(fighter->BattleAttributes()));
    fighter->BattleAttributes().SetMaxHp(maxHp);
    fighter->BattleAttributes().SetHp(hp);
  }
  // The damage of one hit, with the same luck each time.
  float Hit(Ally* attacker, int foeHp, bool canCrit = true) {
    // The same seed before every hit repeats the draws, so the quotient of two hits shows what
    // differs between them and not their luck.
    Random::Seed(1);
    // Hp is put back because the previous hit has lowered it, and the sets under test look at it.
    foe->BattleAttributes().SetHp(foeHp);
    return float(foe->TakeDamage(DamageInfo{.Attacker = attacker, .BaseDamage = 5000, .CanCrit = canCrit}).FinalDamage);
  }
  TestBattle battle;
  Enemy* foe;
};

TEST_F(SixGemSetTest, NoneFinishesOffTheWounded) {
  Ally* hero = Wearing(None);
  // The border of 30 percent belongs to the wounded: 30000 of 100000 gets the factor 1.5 and 30001
  // does not.
  EXPECT_NEAR(Hit(hero, 30000) / Hit(hero, 30001), 1.5, 0.001);
  // With CanCrit off both hits are equal, so the bonus works through critical hits alone.
  EXPECT_EQ(Hit(hero, 30000, false), Hit(hero, 30001, false));
  Ally* fiveGems = Wearing(None, 5);
  EXPECT_EQ(Hit(fiveGems, 30000), Hit(fiveGems, 30001));
}

TEST_F(SixGemSetTest, FireHitsTheHealthyHarder) {
  Ally* hero = Wearing(Fire);
  // Here 70 percent still counts as healthy, and one hit point less loses the factor 1.4.
  EXPECT_NEAR(Hit(hero, 70000) / Hit(hero, 69999), 1.4, 0.001);
}

TEST_F(SixGemSetTest, ElectricHitsTheShockedHarder) {
  Ally* hero = Wearing(Electric);
  Ally* other = Wearing(Electric, 5);
  // Six gems may outdo five in other ways too. That lead is measured before the status and divided
  // out below, which leaves the 1.25 that the status brings.
  const float before = Hit(hero, 90000) / Hit(other, 90000);
  foe->GetBuffController().AddBuff(BuffId::ElectricStatus, foe, hero, 3);
  EXPECT_NEAR(Hit(hero, 90000) / Hit(other, 90000) / before, 1.25, 0.001);
}

TEST_F(SixGemSetTest, IceBeginsWithAShield) {
  Ally* hero = Wearing(Ice);
  SetHp(hero, 1002, 1002);
  hero->ActivatePassiveSkills();
  // A quarter of 1002 is 250.5, which has to come out as 250.
  EXPECT_EQ(hero->BattleAttributes().Shield(), 250);
  hero->GetBuffController().AddBuff(BuffId::AddShield, hero, hero, 3, "100");
  EXPECT_EQ(hero->BattleAttributes().Shield(), 350) << "beside a shield of its own";
}

TEST_F(SixGemSetTest, WoodHealsAfterEachTurn) {
  Ally* hero = Wearing(Wood);
  SetHp(hero, 100, 1000);
  hero->EndTurn();
  // The heal is a tenth of the maximum, 100 of 1000. A tenth of the current hp would end at 110.
  EXPECT_EQ(hero->BattleAttributes().Hp(), 200);
}

TEST_F(SixGemSetTest, LightSurvivesOneLethalHit) {
  Ally* hero = Wearing(Light);
  hero->TakeDamage(DamageInfo::OfReality(foe, 100000));
  EXPECT_EQ(hero->BattleAttributes().Hp(), 1);
  hero->TakeDamage(DamageInfo::OfReality(foe, 100000));
  EXPECT_FALSE(hero->IsAlive());
}

TEST_F(SixGemSetTest, DarkFeedsOnTheOtherSidesDeaths) {
  Ally* hero = Wearing(Dark);
  CharacterAttributes& attributes = hero->BattleAttributes();
  attributes.SetAttributeValue(AttributeKey::MaxSp, 100);
  attributes.SetSp(0);
  // A fallen ally gives no SP, while the foe's death gives 30 of the 100 that fit.
  battle.AddAlly()->TakeDamage(100000);
  EXPECT_EQ(attributes.Sp(), 0);
  foe->TakeDamage(1000000);
  EXPECT_EQ(attributes.Sp(), 30);
}

}  // namespace
}  // namespace sixfold
