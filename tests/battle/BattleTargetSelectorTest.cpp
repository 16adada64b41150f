/*
 * Checks whom a skill reaches when its targets are picked automatically and whom the player may
 * choose from. The fixture sets up one small battle, and the tests reduce the fighters found to a
 * string of uids, so their order is compared as well as their presence. Tests go on to change HP
 * or add a taunt; gtest builds a new fixture for each test, so none of this carries over.
 */
#include "battle/BattleTargetSelector.h"

#include <gtest/gtest.h>

#include "support/TestBattle.h"

namespace sixfold {
namespace {

using enum SkillTargetType;
using enum SkillIntent;
using Selector = BattleTargetSelector;

// Two allies live. Two opponents stand in front, the first of them hidden, and one behind.
class BattleTargets : public testing::Test {
 protected:
  BattleTargets() {
    for (const char* uid : {"Me", "Pal", "Fallen", "FallenSummon"}) battle.AddAlly({.uid = uid});
    for (const char* uid : {"Hidden", "Front", "Back"}) battle.AddEnemy({.uid = uid});
    // The 2 HP make Pal the one that heals pick below, while a single-target buff goes to Me.
    Hurt("Pal", 2);
    Hurt("Fallen", 0);
    Hurt("FallenSummon", 0);
    // Both fallen allies have 0 HP; the mark is what sets this one apart, and the revival below
    // must name Fallen alone.
    Find("FallenSummon")->Data()->MarkAsSummon();
    // Stealth bars singling out, not being struck along with others: Melee yields Front, yet
    // EnemyFront yields Hidden and Front.
    Give("Hidden", BuffId::Stealth, Find("Hidden"));
  }
  Character* Find(const char* uid) { return battle.Scene().FindCharacterByUid(uid); }
  void Hurt(const char* uid, int hp) { Find(uid)->BattleAttributes().SetHp(hp); }
  void Give(const char* uid, BuffId buff, Character* source) {
    Find(uid)->GetBuffController().AddBuff(buff, Find(uid), source, 9);
  }
  static std::string Names(const CharacterList& fighters) {
    std::vector<std::string> names;
    for (const Ref<Character>& fighter : fighters) names.push_back(fighter->Uid());
    return Join(names, " ");
  }
  std::string Selected(const SkillConfig& skill) {
    return Names(Selector::SelectTargets(Find("Me"), &skill, &battle.Scene()));
  }

  TestBattle battle;
};

SkillConfig Skill(SkillTargetType type, SkillIntent intent) {
  SkillConfig skill;
  skill.skillTargetType = type;
  skill.intent = intent;
  return skill;
}

TEST_F(BattleTargets, FollowTheSkillsType) {
  const struct {
    SkillTargetType type;
    SkillIntent intent;
    const char *automatic, *offered;  // offered where the player picks
  } cases[] = {{Self, Buff, "Me", ""},
               {Melee, Attack, "Front", "Front"},
               {Ranged, Attack, "Front", "Front Back"},
               {AllySingle, Buff, "Me", "Me Pal"},
               {AllySingle, Heal, "Pal", "Me Pal"},
               {AnySingle, Attack, "Front", "Me Pal Front Back"},
               {AnySingle, Heal, "Pal", "Me Pal Front Back"},
               {AllyOtherSingle, Buff, "Pal", "Pal"},
               {EnemyFront, Attack, "Hidden Front", ""},
               {EnemyRow, Attack, "Hidden Front", "Hidden Front Back"},
               {EnemyAll, Attack, "Hidden Front Back", ""},
               {AllyAll, Buff, "Me Pal", ""},
               {All, Attack, "Me Pal Hidden Front Back", ""}};
  for (const auto& [type, intent, automatic, offered] : cases) {
    SCOPED_TRACE(Format("{0} {1}", ToName(type), ToName(intent)));
    const SkillConfig skill = Skill(type, intent);
    EXPECT_EQ(Selected(skill), automatic);
    // A type counts as interactive exactly when the row offers somebody, and only then is the
    // selectable list compared.
    EXPECT_EQ(Selector::IsInteractive(type), *offered != 0);
    if (*offered) EXPECT_EQ(Names(Selector::GetSelectableTargets(Find("Me"), &skill, &battle.Scene())), offered);
  }
  // The same type and intent picked Pal above; the Revive action alone turns the choice to the
  // fallen.
  SkillConfig revival = Skill(AllySingle, Heal);
  revival.skillActions.push_back({.type = SkillActionType::Revive});
  EXPECT_EQ(Selected(revival), "Fallen");
}

TEST_F(BattleTargets, AFallenFrontRowLeavesTheOneBehind) {
  Hurt("Hidden", 0), Hurt("Front", 0);
  for (const SkillTargetType type : {Melee, EnemyFront, EnemyRow})
    EXPECT_EQ(Selected(Skill(type, Attack)), "Back") << ToName(type);
}

TEST_F(BattleTargets, ATauntDrawsSingleAttacksOnly) {
  // The taunt sits on the attacker and its source is the one to be attacked, so even Melee reaches
  // Back past a standing Front.
  Give("Me", BuffId::Taunt, Find("Back"));
  for (const SkillTargetType type : {Melee, Ranged, AnySingle})
    EXPECT_EQ(Selected(Skill(type, Debuff)), "Back") << ToName(type);
  EXPECT_EQ(Selected(Skill(EnemyFront, Attack)), "Hidden Front");
  EXPECT_EQ(Selected(Skill(AnySingle, Heal)), "Pal");
  // A taunt from a dead source no longer binds, though the buff was given for 9.
  Hurt("Back", 0);
  EXPECT_EQ(Selected(Skill(Melee, Attack)), "Front");
}

}  // namespace
}  // namespace sixfold
