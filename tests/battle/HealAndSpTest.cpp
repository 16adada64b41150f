/*
 * Covers the helpers that work out and apply healing and SP, and the one that tells kinds of
 * creatures apart. The fixture has a single ally, whose attributes the tests set directly before
 * they call a helper. Amounts are first read from a parameter, then raised by bonuses and
 * criticals, and at last applied within the bounds of HP or SP.
 */
#include <gtest/gtest.h>

#include "battle/BattleEvents.h"
#include "battle/HealUtil.h"
#include "battle/KinUtil.h"
#include "battle/SpUtil.h"
#include "engine/core/Log.h"
#include "support/TestBattle.h"

namespace sixfold {
namespace {

using enum AttributeKey;

class HealAndSpTest : public testing::Test {
 protected:
  // The members are initialised in this order, and each needs the one before it.
  TestBattle battle;
  Ally* healer = battle.AddAlly({.aptitude = CharacterAttributesConfig{.Constitution = 100}});
  CharacterAttributes& numbers = healer->BattleAttributes();
};

TEST_F(HealAndSpTest, AmountsAreNumbersOrAShareOfAnAttribute) {
  numbers.SetAttributeValue(MagicAttack, 5);
  // 30% of 5 is 1.5 and counts as 1, so fractions are cut off. Attribute names match in either
  // case.
  const std::pair<const char*, int> cases[] = {
      {"", 0}, {"40", 40}, {"many", 0}, {"30%MagicAttack", 1}, {"190%magicattack+50%Speed", 9}};
  for (const auto& [param, amount] : cases) EXPECT_EQ(HealUtil::ResolveAmount(healer, param), amount) << param;
  // A word that is no number quietly gives 0; a percent sign without a number before it is logged.
  EXPECT_FALSE(Log::Has("治疗量"));
  EXPECT_EQ(HealUtil::ResolveAmount(healer, "%Speed"), 0);
  EXPECT_TRUE(Log::Has("无法解析治疗量参数: %Speed"));
}

TEST_F(HealAndSpTest, HealersBringTheirBonusesAndCriticalHeals) {
  bool isCrit = true;
  EXPECT_EQ(HealUtil::ApplyBoost(healer, 100, isCrit), 100);
  EXPECT_FALSE(isCrit);
  numbers.SetAttributeValue(Crit, 100);
  numbers.SetAttributeValue(CritDamage, 150);
  numbers.SetAttributeValue(DamageBonus, 50);
  // 100 times 1.5 for the critical and 1.5 for the bonus makes 225.
  EXPECT_EQ(HealUtil::ApplyBoost(healer, 100, isCrit), 225);
  EXPECT_TRUE(isCrit);
  // The bonus would leave a twentieth, but the factor stops at a tenth: 150 * 0.1 = 15.
  numbers.SetAttributeValue(DamageBonus, -95);
  EXPECT_EQ(HealUtil::ApplyBoost(healer, 100, isCrit), 15) << "a tenth at least";

  numbers.AddElementBonusPercent(ElementType::Light, ModifierSource::Buff, 25);
  EXPECT_EQ(HealUtil::ApplyElementBonus(healer, 10, ElementType::Light), 12);
  EXPECT_EQ(HealUtil::ApplyElementBonus(healer, 10, ElementType::Fire), 10);
}

TEST_F(HealAndSpTest, HealingEndsAtTheMaximumAndNeverRevives) {
  numbers.SetHp(numbers.MaxHp() - 50);
  // The largest int must not overflow when it meets the current HP; the result is what was really
  // healed.
  EXPECT_EQ(HealUtil::HealTarget(healer, 2'147'483'647), 50);
  EXPECT_EQ(HealUtil::HealTarget(healer, 100), 0);
  numbers.SetHp(0);
  EXPECT_EQ(HealUtil::HealTarget(healer, 100), 0);
  EXPECT_EQ(numbers.hp, 0);
}

TEST_F(HealAndSpTest, SpStaysWithinItsBoundsAndTellsOnlyRealChanges) {
  int told = 0;
  const EventListener listener([&](const EventParam&) { ++told; });
  EventManager::AddListener(BattleEvents::AllySpChange, listener);
  numbers.SetSp(90);
  // From 90 only 10 fit below 100. This call and the loss of 100 are the two changes that are
  // told.
  EXPECT_EQ(SpUtil::GainSp(healer, 30), 10);
  EXPECT_EQ(SpUtil::GainSp(healer, 30), 0);
  EXPECT_EQ(SpUtil::LoseSp(healer, 130), 100);
  EXPECT_EQ(SpUtil::LoseSp(healer, 1), 0);
  EXPECT_EQ(SpUtil::GainSp(healer, -5), 0);
  EXPECT_EQ(told, 2);
  EXPECT_EQ(SpUtil::GainSp(healer->Data().get(), 30), 30);
  EXPECT_EQ(told, 2) << "the map tells of its own";
  numbers.SetHp(0);
  EXPECT_EQ(SpUtil::GainSp(healer, 30), 0);
  // The listener refers to the local counter, so it goes before the counter does.
  EventManager::RemoveListener(BattleEvents::AllySpChange, listener);
}

TEST(KinUtil, HydrasAndRazersAreSnakes) {
  EXPECT_TRUE(KinUtil::IsKin("BlackHydraBoss", "snake"));
  EXPECT_TRUE(KinUtil::IsKin("razer", "Snake"));
  EXPECT_FALSE(KinUtil::IsKin("BlackHydraBoss", "Spider"));
  EXPECT_TRUE(KinUtil::IsKin("CaveSPIDER", "Spider"));
  EXPECT_FALSE(KinUtil::IsKin("Snake", ""));
}

TEST_F(HealAndSpTest, HealsCritOnTheUnroundedChance) {
  numbers.SetAttributeValue(Luck, 1);  // 0.99 percent
  // About 0.49 percent remains, which Crit() shows as 0. That 10'000 heals all miss it is
  // practically impossible.
  numbers.AddModifier(Crit, ModifierSource::Buff, -0.5f, 0);
  ASSERT_EQ(numbers.Crit(), 0);
  bool isCrit = false;
  for (int heals = 0; heals < 10'000 && !isCrit; ++heals) HealUtil::ApplyBoost(healer, 100, isCrit);
  EXPECT_TRUE(isCrit);
}

}  // namespace
}  // namespace sixfold
