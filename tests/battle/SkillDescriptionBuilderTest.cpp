/*
 * Checks the sentences that are built from a skill's target, element and actions. A table pairs
 * skills with the exact text expected, over a small set of configs that the actions refer to by
 * id. After it come the passive prefix, a written description and a null skill.
 */
#include "battle/SkillDescriptionBuilder.h"

#include <gtest/gtest.h>

#include "data/configs/ConfigTables.h"
#include "data/configs/SkillConfig.h"

namespace sixfold {
namespace {

TEST(SkillDescriptionBuilder, PutsActionsIntoWords) {
  // Flame casts itself, so describing it must not recurse without end.
  const ConfigOverride configs({
      {"Assets/Configs/BuffConfigs/Test.json", R"({"BuffId": "ReduceSpeed", "Name": "速度降低"})"},
      {"Assets/Configs/SkillConfigs/Test.json",
       R"([{"skillId": "Flame", "skillName": "火", "element": "Fire", "skillActions": [
          {"type": "CauseDamage", "param": "80%MagicAttack"}, {"type": "CastSkill", "param": "Flame"}, {"type": "FireBurst"}]}])"},
  });
  using Type = SkillActionType;
  // Unknown buffs, skills and attributes are left out instead of being named. A status without a
  // parameter takes the skill's element, while " ice" is trimmed and matched in either case. A
  // skill that is cast keeps its own element: Flame within an ice skill still does fire damage. A
  // duration that is no number reads as 0 rounds.
  const struct {
    SkillTargetType target;
    ElementType element;
    std::vector<SkillActionConfig> actions;
    const char* expected;
  } cases[] = {
      {SkillTargetType::EnemyAll,
       ElementType::Fire,
       {{Type::CauseDamage, "150%MagicAttack"}, {Type::PlaySound, "Boom"}, {Type::ApplyStatus}},
       "对所有敌人造成魔法攻击力150%的火元素伤害，并附加点燃。"},
      {SkillTargetType::Melee, {}, {{Type::CauseDamage, "120"}}, "对近战单体目标造成120点的伤害。"},
      {SkillTargetType::All,
       {},
       {{Type::CauseDamage, "5%Nothing+30%Shield+20%Luck"}},
       "对场上所有角色造成Shield30%的伤害。"},
      {SkillTargetType::Self, {}, {{Type::ChargeSp, "30"}}, "自身恢复30点能量。"},
      {SkillTargetType::Self, {}, {{Type::ChargeSp, "30,60"}}, "能量充满。"},
      {SkillTargetType::AllyAll,
       {},
       {{Type::ChargeSpTargets, "20"}, {Type::Heal, "30%MaxHp"}},
       "为我方全体恢复20点能量，恢复生命30%的生命。"},
      {SkillTargetType::Ranged,
       {},
       {{Type::CauseDamageByChance, "80%PhysicalAttack,3,60"}},
       "对单体目标连续造成3次物理攻击力80%的伤害（每次60%概率命中）。"},
      {SkillTargetType::EnemyRow,
       {},
       {{Type::CauseDamageRandomElement, "50%Strength,4"}},
       "对敌方一排连续造成4次力量50%的随机元素伤害。"},
      {SkillTargetType::EnemyRow,
       {},
       {{Type::CauseDamageRandomElement, "50%Strength"}},
       "对敌方一排造成力量50%的随机元素伤害。"},
      {SkillTargetType::Self, {}, {{Type::Revive}}, "复活一名阵亡的我方角色，恢复50%生命上限。"},
      {SkillTargetType::AnySingle,
       ElementType::Fire,
       {{Type::AddBuff, "ReduceSpeed, 2, 15%"}, {Type::AddBuff, "Nothing,2"}, {Type::ApplyStatus, " ice"}},
       "对任意单体速度降低15%，持续2回合，并附加寒冷。"},
      {SkillTargetType::Self, {}, {{Type::AddBuffToSelf, "ReduceSpeed,x"}}, "自身速度降低，持续0回合。"},
      {SkillTargetType::EnemyFront,
       ElementType::Ice,
       {{Type::CastSkill, "Flame"}, {Type::CastSkill, "Nothing"}},
       "对前排所有敌人造成魔法攻击力80%的火元素伤害，引发一次爆发伤害。"},
      {SkillTargetType::Melee, {}, {{Type::PlayEffect, "Bite"}, {Type::PlaySound, "Bite"}}, "撕咬"},
  };
  for (const auto& c : cases) {
    SkillConfig skill;
    // The name is the last resort, as in the Melee case, where effects and sounds give no words.
    skill.skillName = "撕咬";
    // A description of blanks counts as none, so the text is still built.
    skill.description = " ";
    skill.skillTargetType = c.target;
    skill.element = c.element;
    skill.skillActions = c.actions;
    EXPECT_EQ(SkillDescriptionBuilder::Build(&skill), c.expected);
  }

  SkillConfig skill;
  skill.isPassive = true;
  // The target is left at its default, which reads as a single melee target.
  skill.skillActions = {{SkillActionType::FireBurst}};
  EXPECT_EQ(SkillDescriptionBuilder::Build(&skill), "【被动】对近战单体目标引发一次爆发伤害。");
  // A written description is taken as it stands, even without the prefix for passives.
  skill.description = "狠狠地咬一口。";
  EXPECT_EQ(SkillDescriptionBuilder::Build(&skill), "狠狠地咬一口。");
  EXPECT_EQ(SkillDescriptionBuilder::Build(nullptr), "");
}

}  // namespace
}  // namespace sixfold
