/*
 * Plays skill actions from their type and parameter string and checks what they leave on the
 * fighters. The fixture holds one caster and three opponents; Play builds an action and executes
 * it at once, and the tests then read buff counts, shields, attributes, status stacks or the log.
 * Most checks are tables of cases, some cleared after each row and one that deliberately builds on
 * the row before.
 */
#include "battle/actions/BuffActions.h"

#include <gtest/gtest.h>

#include "battle/buffs/StatusBuff.h"
#include "engine/core/Log.h"
#include "support/TestBattle.h"

namespace sixfold {
namespace {

using Type = SkillActionType;

class BuffActions : public testing::Test {
 protected:
  // Parsing happens in Create and the effect in Execute, so a malformed parameter can throw before
  // any target is touched.
  void Play(Type type, std::string_view param, const CharacterList& targets) {
    SkillAction::Create(type, param, 0, ElementType::None)->Execute(caster, targets);
  }
  static size_t CountBuffs(const Character* fighter) { return fighter->GetBuffController().GetAll().size(); }
  static void ClearBuffs(const CharacterList& fighters) {
    for (const Ref<Character>& fighter : fighters) fighter->GetBuffController().RemoveAllBuffs();
  }

  // Members are initialised in the order of declaration, so the battle has to stay above the
  // fighters it adds.
  TestBattle battle;
  Character* caster = battle.AddAlly();
  // The element matters twice: it decides the by-element cases, and it keeps ice statuses off the
  // mouse.
  Character* mouse = battle.AddEnemy({.characterId = "Mouse", .element = ElementType::Ice});
  Character* slime = battle.AddEnemy({.characterId = "Slime"});
  // Alive until a test sets its HP to 0, which not every test does.
  Character* fallen = battle.AddEnemy();
};

// Filters such as slIME or " ice " match in any case and with blanks around them, but buff names
// must match exactly. Chances of 100 and 0 make the outcome certain, so no seed is needed.
TEST_F(BuffActions, ReachThoseTheyAreMeantFor) {
  const struct {
    Type type;
    const char* param;
    const char* receivers;  // M: mouse, S: slime, C: the caster
  } cases[] = {
      {Type::AddBuff, "AddDefense,2,30%", "MS"},
      {Type::AddBuff, "AddDefense,2,30%,slIME", "S"},
      {Type::AddBuffToSelf, "AddDefense,2,30%", "C"},
      {Type::AddBuffToSelfAtNight, "AddDefense,2,30%", ""},
      {Type::AddBuffByChance, "100,AddDefense,2,30%", "MS"},
      {Type::AddBuffByChance, "0,AddDefense,2,30%", ""},
      {Type::AddBuffByElement, " ice , AddDefense,2,30%", "M"},
      {Type::AddBuffExcludeElement, "Ice,AddDefense,2,30%", "S"},
      {Type::AddBuffNoShield, "AddDefense,2,30%", "MS"},
      {Type::AddShieldByAttribute, "50%MaxHp,2", "MS"},
      {Type::AddShieldToSelfByAttribute, "50%MaxHp", "C"},
      {Type::AddShieldByAttribute, "0%MaxHp", ""},
      {Type::NightKin, "", ""},
  };
  fallen->BattleAttributes().SetHp(0);
  for (const auto& c : cases) {
    // The null entry and the dead fighter must both be skipped. An F among the receivers would
    // betray a buff on the dead, and no row expects one.
    Play(c.type, c.param, {mouse, nullptr, slime, fallen});
    std::string receivers;
    for (const auto& [letter, fighter] : {std::pair{'M', mouse}, {'S', slime}, {'C', caster}, {'F', fallen}})
      if (CountBuffs(fighter) > 0) receivers += letter;
    EXPECT_EQ(receivers, c.receivers) << ToName(c.type) << " " << c.param;
    ClearBuffs({caster, mouse, slime, fallen});
  }
  // In turn an unknown name, a name in the wrong case, a missing duration and one that is no
  // number.
  for (const char* param : {"Defense,2", "adddefense,2", "AddDefense", "AddDefense,x"})
    EXPECT_THROW(SkillAction::Create(Type::AddBuff, param, 0, {}), std::exception) << param;
}

TEST_F(BuffActions, ShieldIsWorthAPartOfTheCaster) {
  // The share is taken from the caster's maximum: 50% of 1000 gives each target a shield of 500.
  caster->BattleAttributes().SetMaxHp(1000);
  Play(Type::AddShieldByAttribute, "50%MaxHp,2", {mouse, slime});
  EXPECT_EQ(slime->BattleAttributes().shield, 500);
  EXPECT_EQ(slime->GetBuffController().GetAll()[0]->Duration(), 2);
  // Takes all 500 from the mouse, so it counts as unshielded for the next action, while the slime
  // still has its 500.
  mouse->GetBuffController().AbsorbShieldDamage(500);
  Play(Type::AddBuffNoShield, "AddDefense,2,30%", {mouse, slime});
  EXPECT_TRUE(mouse->GetBuffController().HasBuff(BuffId::AddDefense)) << "its shield is used up";
  EXPECT_FALSE(slime->GetBuffController().HasBuff(BuffId::AddDefense));
}

TEST_F(BuffActions, TakeBuffsOff) {
  // Two sources times three kinds make six buffs, as different sources do not share one here. Four
  // of them are debuffs. Removing ReduceAttack takes both copies and leaves 4; dispelling takes
  // one by default, and asking for 9 takes the four debuffs and leaves the two AddSpeed.
  const auto give = [&](Character* fighter) {
    for (const Character* source : {caster, slime})
      for (const BuffId id : {BuffId::ReduceAttack, BuffId::ReduceDefense, BuffId::AddSpeed})
        fighter->GetBuffController().AddBuff(id, fighter, const_cast<Character*>(source), 2, "10%");
  };
  const struct {
    Type type;
    const char* param;
    size_t left, leftOnCaster;
  } cases[] = {{Type::RemoveBuff, " ReduceAttack ", 4, 6}, {Type::RemoveBuff, "ReduceAttack, self", 6, 4},
               {Type::RemoveBuff, "reduceattack", 6, 6},   {Type::DispelRandomDebuff, "", 5, 6},
               {Type::DispelRandomDebuff, "3", 3, 6},      {Type::DispelRandomDebuff, "9", 2, 6}};
  for (const auto& c : cases) {
    give(caster), give(mouse);
    Play(c.type, c.param, {nullptr, mouse});
    EXPECT_EQ(CountBuffs(mouse), c.left) << ToName(c.type) << " " << c.param;
    EXPECT_EQ(CountBuffs(caster), c.leftOnCaster) << ToName(c.type) << " " << c.param;
    ClearBuffs({caster, mouse});
  }
}

TEST_F(BuffActions, TakeOverAnAttribute) {
  slime->BattleAttributes().SetAttributeValue(AttributeKey::Speed, 77);
  caster->GetBuffController().AddBuff(BuffId::AddSpeed, caster, nullptr, 2, "50%");
  caster->GetBuffController().AddBuff(BuffId::AddDefense, caster, nullptr, 2, "50%");
  fallen->BattleAttributes().SetHp(0);
  // The fallen target comes first and must be passed over, so the value is the slime's. The
  // caster's speed reads exactly 77, without the 50% on top, and one of its two buffs is gone.
  Play(Type::OverrideAttribute, " speed ", {fallen, slime, mouse});
  EXPECT_EQ(caster->BattleAttributes().Speed(), 77);
  EXPECT_EQ(CountBuffs(caster), 1u);

  // An unknown attribute name must only be logged; HP is compared to show that nothing was written
  // there instead.
  const int hp = caster->BattleAttributes().hp;
  Play(Type::OverrideAttribute, "Sped", {slime});
  EXPECT_TRUE(Log::Has("OverrideAttribute 参数格式错误: Sped"));
  EXPECT_EQ(caster->BattleAttributes().hp, hp);
}

TEST_F(BuffActions, PileUpStatuses) {
  const auto stacks = [](const Character* fighter) {
    const StatusBuff* status = fighter->GetBuffController().FindStatus(ElementType::Ice);
    return status ? status->StackCount() : 0;
  };
  // The steps share one pile. After 1 stack, "Ice,5,2" adds five but stops at the limit of 2,
  // "Ice,1,2" is at that limit already, and "Ice" alone adds one under a higher limit, giving 3.
  // Inputs without a valid element change nothing.
  const struct {
    Type type;
    const char* param;
    int onSlime;
  } steps[] = {{Type::ApplyStatus, "ice", 1},           {Type::ApplyStatus, "", 1},
               {Type::ApplyStatus, "Nothing", 1},       {Type::ApplyStatusStacks, "Ice,5,2", 2},
               {Type::ApplyStatusStacks, "Ice,1,2", 2}, {Type::ApplyStatusStacks, "Ice", 3}};
  for (const auto& step : steps) {
    Play(step.type, step.param, {mouse, slime});
    EXPECT_EQ(stacks(slime), step.onSlime) << ToName(step.type) << " " << step.param;
    EXPECT_EQ(stacks(mouse), 0) << "it is of ice itself";
  }
  for (const char* part : {"ApplyStatus 缺少有效的元素", "ApplyStatus 无法识别的元素: Nothing"})
    EXPECT_TRUE(Log::Has(part));

  // The target list is empty because this action finds the opponents itself. Nobody took the HP of
  // fallen in this test, so it is among them.
  Play(Type::ApplyStatusToEnemies, "Ice,2", {});
  EXPECT_EQ(stacks(fallen), 2) << "every living opponent";
  EXPECT_EQ(stacks(caster), 0);
}

}  // namespace
}  // namespace sixfold
