/*
 * Tests the arithmetic under a character's numbers: values derived from aptitude and level, the
 * modifiers stacked on them, and the amounts that configuration texts describe. Most cases build
 * attributes with Make, change them and compare the rounded result, while a few read the unrounded
 * float. Copies and snapshots are checked for independence from their source. The last two tests
 * cover the parsers, where bad text must give zero and, unless an expression is empty, a warning.
 */
#include "data/CharacterAttributes.h"

#include <gmock/gmock.h>

#include "battle/AttributeExpressionUtil.h"
#include "data/ModifierAmount.h"
#include "data/configs/CharacterConfig.h"
#include "engine/core/Log.h"
#include "support/Allocations.h"

namespace sixfold {
namespace {

using enum AttributeKey;

CharacterAttributes Make(int level, CharacterAttributesConfig aptitude) {
  CharacterAttributes attributes;
  attributes.InitFromAptitude(level, aptitude);
  return attributes;
}

TEST(CharacterAttributes, DerivedValuesFollowTheLevelAndTheirPrimary) {
  const CharacterAttributesConfig aptitude{.Strength = 11,
                                           .Intelligence = 50,
                                           .Constitution = 10,
                                           .Tenacity = 7,
                                           .Agility = 25,
                                           .Luck = 100,
                                           .MaxSp = 120,
                                           .DamageReduction = -5,
                                           .InitialSp = 500};
  // The figures fit simple formulas. Maximum HP is Constitution * (3 + 0.12 * level), so 10 at
  // level 50 gives 90. Attack, defense and speed are their primary * (1 + 0.04 * level), so
  // Strength 11 at level 5 gives 13.2. Crit is half of Luck and crit damage is 120 + Luck.
  const struct {
    int level;
    AttributeKey key;
    int expected;
  } cases[] = {
      {1, MaxHp, 31},                           // 31.2
      {0, MaxHp, 31},                           // no level below 1
      {50, MaxHp, 90},      {10, Defense, 10},  // 9.8
      {25, Speed, 50},      {5, PhysicalAttack, 13},  {3, MagicAttack, 56}, {9, Crit, 50},
      {9, CritDamage, 220}, {9, DamageReduction, -5}, {9, Sp, 120},  // the initial SP, within the maximum
  };
  for (const auto& c : cases)
    EXPECT_EQ(Make(c.level, aptitude).GetAttributeValue(c.key), c.expected) << ToName(c.key) << " at " << c.level;

  CharacterAttributes unlucky = Make(1, {.Luck = 3});
  // Luck would be 3 - 8 = -5, but it must not pull crit below 0 or crit damage below its 120.
  unlucky.AddModifier(Luck, ModifierSource::Buff, -8, 0);
  EXPECT_EQ(unlucky.Crit(), 0);
  EXPECT_EQ(unlucky.CritDamage(), 120);
}

TEST(CharacterAttributes, AreRoundedHalfToEvenInSinglePrecision) {
  CharacterAttributes attributes = Make(1, {.Strength = 5, .Agility = 1000});
  // 5 * 1.5 is 7.5, which goes to the even 8. Below, the percents add up to -0.1 and 5 * 0.9 = 4.5
  // goes down to the even 4. Rounding halves upward would pass the first check and fail the
  // second.
  attributes.AddModifier(Strength, ModifierSource::Buff, 0, 0.5f);
  EXPECT_EQ(attributes.Strength(), 8);  // 7.5
  attributes.AddModifier(Strength, ModifierSource::Buff, 0, -0.6f);
  attributes.SetAttributeValue(Strength, 5);
  EXPECT_EQ(attributes.Strength(), 4);  // 4.5
  attributes.AddModifier(Agility, ModifierSource::Buff, 0, 0.03f);
  // Compared exactly and not within a tolerance, so the calculation has to take the same steps in
  // float as this expression.
  EXPECT_EQ(attributes.GetAttributeValueF(Agility), 1000 * (1 + 0.03f));
}

TEST(CharacterAttributes, AddFlatsThenPercents) {
  CharacterAttributes attributes = Make(10, {.Tenacity = 50, .Agility = 20});
  // Tenacity 50 at level 10 gives a defense of 70. Flats come first and percents are summed, so
  // (70 + 30) * 1.3 = 130. With percents first it would be 121.
  const AttributeModifier armour = attributes.AddModifier(Defense, ModifierSource::Equipment, 30, 0);
  attributes.AddModifier(Defense, ModifierSource::Buff, 0, 0.1f);
  attributes.AddModifier(Defense, ModifierSource::Buff, 0, 0.2f);
  EXPECT_EQ(attributes.Defense(), 130);
  attributes.RemoveModifier(Speed, armour);  // it is not there
  EXPECT_EQ(attributes.Defense(), 130);
  attributes.RemoveModifier(Defense, armour);
  // Removing the same modifier twice is harmless: the second call finds nothing, and 70 * 1.3 = 91
  // stays.
  attributes.RemoveModifier(Defense, armour);
  EXPECT_EQ(attributes.Defense(), 91);
  attributes.RemoveModifiersBySource(ModifierSource::Buff);
  EXPECT_EQ(attributes.GetAttributeValueF(Defense), 70);

  attributes.AddModifier(Speed, ModifierSource::Buff, 0, -1.5f);
  EXPECT_EQ(attributes.Speed(), 0) << "no number of percents turns a value's sign";

  Log::Clear();
  // Shield takes no modifiers. The result converts to false, and the log names the attribute.
  EXPECT_FALSE(attributes.AddModifier(Shield, ModifierSource::Buff, 5, 0));
  EXPECT_TRUE(Log::Has("尝试给非堆栈属性添加修正器: Shield", LogLevel::Warning));
}

TEST(CharacterAttributes, KeepWhatIsUnderModifiersWhenAValueIsSet) {
  CharacterAttributes attributes = Make(10, {.Tenacity = 50, .Luck = 20});
  attributes.AddModifier(Defense, ModifierSource::Buff, 0, 0.1f);
  // Setting a derived value changes only the base under it. Tenacity supplies 70, so the base
  // becomes 30, and the 10% buff still applies on top: 100 * 1.1 = 110.
  attributes.SetAttributeValue(Defense, 100);
  EXPECT_EQ(attributes.GetBaseValue(Defense), 30);
  EXPECT_EQ(attributes.Defense(), 110);
  // Luck 20 already gives 140 crit damage, which leaves 60 for the base.
  attributes.SetAttributeValue(CritDamage, 200);
  EXPECT_EQ(attributes.GetBaseValue(CritDamage), 60);
  // Values with limits are clamped when set: crit to 100, HP to its maximum, the shield to no less
  // than 0.
  attributes.SetAttributeValue(Crit, 999);
  EXPECT_EQ(attributes.Crit(), 100);
  attributes.SetAttributeValue(Hp, 9999);
  EXPECT_EQ(attributes.hp, attributes.MaxHp());
  attributes.SetAttributeValue(Shield, -3);
  EXPECT_EQ(attributes.shield, 0);
}

TEST(CharacterAttributes, AFullCharacterStaysFull) {
  const struct {
    int hp;
    float change;
    // At full HP the current value follows the maximum up. At 300 of 500 a higher maximum heals
    // nothing, and a lower one only cuts off what no longer fits. Zero stays zero, so a modifier
    // can't revive anyone.
    int expected;
  } cases[] = {{500, 100, 600}, {500, -250, 250}, {300, 100, 300}, {300, -250, 250}, {0, 100, 0}, {0, -500, 0}};
  for (const auto& c : cases) {
    CharacterAttributes attributes = Make(1, {});
    attributes.SetMaxHp(500);
    attributes.SetHp(c.hp);
    attributes.AddModifier(MaxHp, ModifierSource::Buff, c.change, 0);
    EXPECT_EQ(attributes.hp, c.expected) << c.hp << " " << c.change;
  }

  CharacterAttributes attributes = Make(1, {.MaxSp = 100, .InitialSp = 90});
  // The 90 SP no longer fit under a maximum of 50 and are cut to it.
  attributes.AddModifier(MaxSp, ModifierSource::Buff, -50, 0);
  EXPECT_EQ(attributes.sp, 50);
}

TEST(CharacterAttributes, CopiesChangeAlone) {
  CharacterAttributes original = Make(20, {.Strength = 30, .Constitution = 40});
  std::vector<AttributeModifier> gems;
  // The handles are kept because the copy is later asked to remove one of them. Forty gems of 1 on
  // Strength 30 make 70.
  for (int i = 0; i < 40; ++i) gems.push_back(original.AddModifier(Strength, ModifierSource::Crystal, 1, 0));
  original.AddElementBonusPercent(ElementType::Fire, ModifierSource::Assist, 10);
  original.AddElementBonusPercent(ElementType::Fire, ModifierSource::Buff, 15);

  CharacterAttributes copy;
  copy.CopyFrom(original);
  EXPECT_EQ(copy.GetAll(), original.GetAll());
  copy.RemoveModifier(Strength, gems[0]);  // the copy holds the same modifiers
  copy.RemoveElementBonusBySource(ModifierSource::Assist);
  EXPECT_EQ(copy.Strength(), 69);
  EXPECT_EQ(copy.GetElementBonusPercent(ElementType::Fire), 15);
  // Removing by source takes the 39 gems still in the copy and leaves its base of 30.
  copy.RemoveModifiersBySource(ModifierSource::Crystal);
  EXPECT_EQ(copy.Strength(), 30);
  copy.AddModifier(Strength, ModifierSource::Buff, 2, 0);
  EXPECT_EQ(copy.Strength(), 32);
  // The original still has its 40 gems and both element bonuses, 10 + 15, after everything done to
  // the copy.
  EXPECT_EQ(original.Strength(), 70);
  EXPECT_EQ(original.GetElementBonusPercent(ElementType::Fire), 25);
}

TEST(CharacterAttributes, ASnapshotHasTheValuesWithoutTheModifiers) {
  CharacterAttributes original = Make(33, {.Strength = 31,
                                           .Intelligence = 17,
                                           .Constitution = 23,
                                           .Tenacity = 19,
                                           .Agility = 29,
                                           .Luck = 37,
                                           .DamageBonus = -3,
                                           .InitialSp = 60});
  // Every stacked attribute gets a flat and a percent, so one baked without its modifiers, or with
  // them applied twice, would show a wrong value.
  for (const AttributeKey key : CharacterAttributes::StackedKeys)
    original.AddModifier(key, ModifierSource::Buff, 3, 0.17f);
  original.SetHp(50);
  original.SetShield(9);
  CharacterAttributes snapshot;
  // The target has a modifier of its own beforehand. Baking must drop it, or Luck would no longer
  // match the original.
  snapshot.AddModifier(Luck, ModifierSource::Buff, 5, 0);
  snapshot.BakeSnapshotFrom(original);
  OrderedMap<AttributeKey, int> expected = original.GetAll();
  // The shield is the one value that is not carried over: 9 in the original, 0 in the snapshot.
  expected.Set(Shield, 0);
  EXPECT_EQ(snapshot.GetAll(), expected);
  // The values are plain bases now, so there is no buff left to remove and nothing changes.
  snapshot.RemoveModifiersBySource(ModifierSource::Buff);
  EXPECT_EQ(snapshot.GetAll(), expected);
}

TEST(CharacterAttributes, ReadingAndCopyingTakeNoMemory) {
  CharacterAttributes attributes = Make(20, {.Strength = 30, .Constitution = 40});
  for (int i = 0; i < 20; ++i) attributes.AddModifier(Strength, ModifierSource::Buff, 1, 0);
  // Counted after the modifiers are in place, because adding them may allocate and only the copy
  // and the reads are being measured.
  const int64_t before = Allocations();
  const CharacterAttributes copy = attributes;
  int sum = 0;
  for (const AttributeKey key : CharacterAttributes::StackedKeys) sum += copy.GetAttributeValue(key);
  EXPECT_EQ(Allocations(), before);
  EXPECT_GT(sum, 0);
}

TEST(ModifierAmount, IsANumberOrAPercentage) {
  const struct {
    const char* text;
    int base;
    bool valid;
    int expected;
  } cases[] = {
      {" 12.5 % ", 200, true, 25}, {"15%", 250, true, 38},  // 37.5
      {"15%", 150, true, 22},                               // 22.5
      {"-2.5", 7, true, -2},       {"1e2", 7, true, 100},  {"", 7, false, 0},    {"%", 7, false, 0},
      {"abc", 7, false, 0},        {"5%%", 7, false, 0},   {"nan", 7, false, 0}, {"12 5", 7, false, 0},
  };
  for (const auto& c : cases) {
    // Cleared for each text, since the check at the end wants a warning for bad input and none for
    // good input.
    Log::Clear();
    ModifierAmount amount{true, 3};
    // Halves go to the even number here too: 37.5 to 38, 22.5 to 22 and -2.5 to -2. An exponent is
    // accepted, while "nan", a doubled percent sign and a space inside the number are not.
    EXPECT_EQ(ModifierAmount::TryParse(c.text, amount), c.valid) << c.text;
    EXPECT_EQ(amount.ComputeAmount(c.base), c.expected) << c.text;
    EXPECT_EQ(ModifierAmount::Parse(c.text).ComputeAmount(c.base), c.expected) << c.text;
    EXPECT_EQ(Log::Has(Format("ModifierAmount 解析失败: {0}", c.text), LogLevel::Warning), !c.valid) << c.text;
  }
}

TEST(AttributeExpressionUtil, SumsPercentagesOfAttributes) {
  CharacterAttributes attributes;
  attributes.SetAttributeValue(PhysicalAttack, 201);
  attributes.SetAttributeValue(Luck, 40);
  // Large enough to show that 100% of it survives the calculation whole. A sum beyond the range of
  // int stops at 2147483647.
  attributes.SetMaxHp(2000000000);
  const struct {
    const char* text;
    bool valid;
    int expected;
    const char* warning;
  } cases[] = {
      {"150%PhysicalAttack", true, 302, ""},  // 301.5
      {"100%physicalattack+50%Luck", true, 221, ""},
      {"伤害 100%PhysicalAttack 5% 50%Luck。", true, 221, ""},  // what stands between means nothing
      {"10%10", true, 4, ""},                                   // luck, by its number
      {"100%MaxHp", true, 2000000000, ""},
      {"99999999999999999999%MaxHp", true, 2147483647, ""},
      {"150%Attack", false, 0, "无法识别的属性键: Attack"},
      {"100%Luck+150%Attack", false, 0, "无法识别的属性键: Attack"},
      {"200", false, 0, "无法解析属性表达式: 200"},
      {"%Luck 5%", false, 0, "无法解析属性表达式: %Luck 5%"},
      {"", false, 0, ""},
  };
  for (const auto& c : cases) {
    Log::Clear();
    // Starts at -1 so that a failure has to write the 0 itself. One unknown attribute voids the
    // whole expression, even after a valid term.
    int amount = -1;
    EXPECT_EQ(AttributeExpressionUtil::TryCompute(attributes, c.text, amount), c.valid) << c.text;
    EXPECT_EQ(amount, c.expected) << c.text;
    // A case without a warning text expects an empty log, so the empty expression fails silently.
    EXPECT_TRUE(*c.warning ? Log::Has(c.warning, LogLevel::Warning) : Log::Entries().empty()) << c.text;
  }
  int amount = -1;
  // The cast picks the overload that takes a character. Without one the amount is 0 and the call
  // reports failure.
  EXPECT_FALSE(AttributeExpressionUtil::TryCompute(static_cast<const Character*>(nullptr), "5%Luck", amount));
  EXPECT_EQ(amount, 0);
}

}  // namespace
}  // namespace sixfold
