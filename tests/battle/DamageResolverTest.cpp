/*
 * Checks the arithmetic that turns a hit into its final damage. Each test changes a few attributes
 * of two otherwise equal fighters and asks the resolver for the result, without having the target
 * take the hit. That way several hits can be compared within one test. Covered are defence,
 * elements, bonuses, immunity, rounding, critical hits and the special rules of some bosses.
 */
#include "battle/DamageResolver.h"

#include <gtest/gtest.h>

#include "support/TestBattle.h"

namespace sixfold {
namespace {

using enum AttributeKey;

// Two fighters without luck: nothing is left to chance.
class DamageResolverTest : public testing::Test {
 protected:
  // Without luck a hit is critical only where a test raises Crit to 100.
  static constexpr CharacterAttributesConfig kPlain{.Constitution = 1000, .Luck = 0};
  static void Set(Character* character, AttributeKey key, int value) {
    character->BattleAttributes().SetAttributeValue(key, value);
  }
  // Takes the info by value and fills in both fighters, so a test only names what is special about
  // its hit.
  DamageResult Hit(DamageInfo info) {
    info.Attacker = hero;
    info.Target = foe;
    return DamageResolver::Resolve(info);
  }

  TestBattle battle;
  Ally* hero = battle.AddAlly({.aptitude = kPlain});
  Enemy* foe = battle.AddEnemy({.aptitude = kPlain});
};

TEST_F(DamageResolverTest, DefenceElementAndBonusesWorkTogether) {
  foe->Data()->element = ElementType::Wood;
  Set(foe, Defense, 50);
  Set(hero, DamageBonus, 20);
  Set(foe, DamageReduction, 10);
  // The bonus of 20 and the reduction of 10 are added up to 1.1 before they multiply; one after
  // the other they would give 1.08 and a result of 144.
  const DamageResult result = Hit({.BaseDamage = 100, .Element = ElementType::Fire, .IsAttributeAttack = true});
  EXPECT_EQ(result.FinalDamage, 147);  // 100 × 100/150 × 2 × 1.1
  EXPECT_EQ(result.Relation, ElementRelation::Strong);
  EXPECT_TRUE(result.CanApplyStatus);
  EXPECT_FALSE(result.IsCrit);

  // 20 - 170 would push the factor below zero, so it stops at 0.1. The defence of 50 is ignored
  // and no element plays a part, which leaves 100 × 0.1 = 10.
  Set(foe, DamageReduction, 170);
  EXPECT_EQ(Hit({.BaseDamage = 100, .IgnoreDefense = true}).FinalDamage, 10) << "a tenth always gets through";
}

TEST_F(DamageResolverTest, ElementsRestrainEachOther) {
  using enum ElementType;
  // Strong doubles and weak halves, while an element against itself deals nothing. Light and Dark
  // are each strong against the other. Pairs without a relation, and hits or targets without an
  // element, leave the 100 as it is.
  const struct {
    ElementType attack, target;
    int damage;
  } cases[] = {{Fire, Wood, 200},     {Fire, Ice, 50},      {Fire, Fire, 0},     {Fire, Light, 100}, {Fire, None, 100},
               {Wood, Electric, 200}, {Electric, Ice, 200}, {Ice, Fire, 200},    {Light, Dark, 200}, {Dark, Light, 200},
               {None, Fire, 100},     {None, None, 100},    {Reality, Fire, 100}};
  for (const auto& [attack, target, damage] : cases) {
    foe->Data()->element = target;
    EXPECT_EQ(Hit({.BaseDamage = 100, .Element = attack}).FinalDamage, damage)
        << ToName(attack) << " " << ToName(target);
  }
}

TEST_F(DamageResolverTest, SomeAreImmuneToHitsWithoutAnElement) {
  foe->Data()->immuneToElementless = true;
  EXPECT_EQ(Hit({.BaseDamage = 100}).FinalDamage, 0);
  // Immunity is reported with the same relation as a hit on the target's own element, which also
  // comes to nothing.
  EXPECT_EQ(Hit({.BaseDamage = 100}).Relation, ElementRelation::Same);
  // Effect damage has no element here either, but it gets past the immunity.
  EXPECT_EQ(Hit({.BaseDamage = 100, .IsEffectDamage = true}).FinalDamage, 100);
}

TEST_F(DamageResolverTest, TrueDamageKnowsNoDefence) {
  Set(foe, Defense, 500);
  Set(foe, DamageReduction, 90);
  // Critical hits must not raise this damage, just as defence and reduction must not lower it.
  Set(hero, Crit, 100);
  EXPECT_EQ(Hit(DamageInfo::OfReality(hero, 250)).FinalDamage, 250);
  EXPECT_EQ(Hit(DamageInfo::OfReality(hero, 0)).FinalDamage, 1);
}

TEST_F(DamageResolverTest, RoundsHalfToEvenAndIsAtLeastOne) {
  foe->Data()->element = ElementType::Ice;  // halves
  // 2.5 goes down to 2 and 3.5 up to 4, each to the even neighbour. A base of 0 still deals 1, and
  // the last pair would show an overflow near the upper end of int.
  const std::pair<int, int> cases[] = {{5, 2}, {7, 4}, {0, 1}, {2'000'000'000, 1'000'000'000}};
  for (const auto& [base, damage] : cases)
    EXPECT_EQ(Hit({.BaseDamage = base, .Element = ElementType::Fire}).FinalDamage, damage);
}

TEST_F(DamageResolverTest, CriticalHits) {
  Set(hero, Crit, 100);
  // The percentage is that of the whole hit, not an addition to it: 100 becomes 150 and not 250.
  Set(hero, CritDamage, 150);
  EXPECT_EQ(Hit({.BaseDamage = 100}).FinalDamage, 150);
  EXPECT_TRUE(Hit({.BaseDamage = 100}).IsCrit);
  EXPECT_EQ(Hit({.BaseDamage = 100, .CanCrit = false}).FinalDamage, 100);
}

TEST_F(DamageResolverTest, BossesWithARuleOnlyYieldToOneKindOfHit) {
  // Under the rule of Intelligence only magic hits land, under that of Strength only physical
  // ones.
  const struct {
    AttributeKey rule;
    DamageInfo blocked, lands;
  } cases[] = {{Intelligence, {.BaseDamage = 100, .IsPhysical = true}, {.BaseDamage = 100, .IsMagic = true}},
               {Strength, {.BaseDamage = 100, .IsMagic = true}, {.BaseDamage = 100, .IsPhysical = true}}};
  for (const auto& [rule, blocked, lands] : cases) {
    foe->Data()->slimeTrialRule = rule;
    EXPECT_EQ(Hit(blocked).FinalDamage, 0);
    EXPECT_EQ(Hit(lands).FinalDamage, 100);
  }
  // This rule lets only critical hits through, so the same hit lands once Crit is 100.
  foe->Data()->slimeTrialRule = Luck;
  EXPECT_EQ(Hit({.BaseDamage = 100}).FinalDamage, 0);
  Set(hero, Crit, 100);
  EXPECT_GT(Hit({.BaseDamage = 100}).FinalDamage, 0);
}

// Now the hero bears the rule and is the one who strikes.
TEST_F(DamageResolverTest, BossesWithARuleHitTwiceAsHardWhoeverFallsBehind) {
  const struct {
    AttributeKey rule, own;
    int value;
  } cases[] = {{Agility, Speed, 9}, {Tenacity, PhysicalAttack, 9}};
  for (const auto& [rule, own, value] : cases) {
    hero->Data()->slimeTrialRule = rule;
    // The two are still alike here, so neither is behind and the hit stays plain.
    EXPECT_EQ(Hit({.BaseDamage = 100}).FinalDamage, 100);
    Set(hero, own, value);
    EXPECT_EQ(Hit({.BaseDamage = 100}).FinalDamage, 200);
  }
  hero->Data()->slimeTrialRule = Constitution;
  // The limit itself does not count as behind: at 100 hp the damage stays 100, at 99 it doubles.
  foe->BattleAttributes().SetHp(100);
  EXPECT_EQ(Hit({.BaseDamage = 100}).FinalDamage, 100);
  foe->BattleAttributes().SetHp(99);
  EXPECT_EQ(Hit({.BaseDamage = 100}).FinalDamage, 200);
}

}  // namespace
}  // namespace sixfold
