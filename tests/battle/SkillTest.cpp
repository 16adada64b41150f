/*
 * Follows a skill from its use to the end of the turn: its actions run in order, SP is settled,
 * and TurnEnd is sent. The skills come from a small config of their own, and a hero and a foe with
 * the same abilities use them on each other. SkillTest lets everything happen at once;
 * SkillPaceTest lets time pass by frames, so that the waits between actions and an end in the
 * middle of a skill can be seen.
 */
#include "battle/Skill.h"

#include <gtest/gtest.h>

#include "battle/BattleEvents.h"
#include "battle/actions/SkillAction.h"
#include "data/configs/ConfigTables.h"
#include "engine/core/Log.h"
#include "support/TestBattle.h"

namespace sixfold {
namespace {

// In Broken the first buff is unknown and the second lacks its duration; only the damage can be
// read. In Slow the delay stands on the first of two hits.
const ConfigFile kSkills{"Assets/Configs/SkillConfigs/Test.json", R"([
  {"skillId": "Slow", "skillActions": [{"type": "CauseDamage", "param": "10", "delay": 0.5}, {"type": "CauseDamage", "param": "10"}]},
  {"skillId": "Idle", "spGain": 10},
  {"skillId": "Still", "spGain": 0},
  {"skillId": "Burst", "isSpSkill": true},
  {"skillId": "Broken", "skillActions": [{"type": "AddBuff", "param": "Nothing,2"}, {"type": "AddBuff", "param": "Taunt"},
    {"type": "CauseDamage", "param": "10"}]},
  {"skillId": "CrossArtHorizontal", "skillActions": [{"type": "CauseDamage", "param": "80%Defense"}]},
  {"skillId": "ShieldSlam", "skillActions": [{"type": "CauseDamage", "param": "80%Defense"}]},
  {"skillId": "Brace", "skillActions": [{"type": "AddShieldByAttribute", "param": "80%Defense"}]}
])"};

class SkillTest : public testing::Test {
 protected:
  // The pace is a parameter so that the derived fixture can run the same setup by frames.
  explicit SkillTest(TestBattle::Pace pace = TestBattle::Pace::AtOnce) : battle(pace) {
    EventManager::AddListener(BattleEvents::TurnEnd, EventListener([this](const EventParam&) { ++turnsEnded; }));
  }
  static TestBattle::Fighter Fighter() {
    return {.characterId = "InternMage",
            .aptitude = CharacterAttributesConfig{.Constitution = 100, .MaxSp = 100},
            .skills = {{"Slow", "Idle", "Still", "Burst", "Broken"}}};
  }
  int Lost() const { return foe->BattleAttributes().MaxHp() - foe->BattleAttributes().hp; }

  // The order matters: the skills must be configured before the battle makes fighters who know
  // them.
  ConfigOverride configs{{kSkills}};
  TestBattle battle;
  int turnsEnded = 0;
  Character* hero = battle.AddAlly(Fighter());
  Character* foe = battle.AddEnemy(Fighter());
};

TEST_F(SkillTest, SettlesSpAndEndsTheTurn) {
  const struct {
    const char* skill;
    // Idle stops at the maximum of 100, Still gains nothing, and Burst spends all SP without
    // gaining any back.
    int before, after;
  } cases[] = {{"Idle", 95, 100}, {"Idle", 20, 30}, {"Still", 20, 20}, {"Burst", 100, 0}};
  int shown = 0;
  EventManager::AddListener(BattleEvents::AllySpChange, EventListener([&](const EventParam&) { ++shown; }));
  for (const auto& c : cases) {
    hero->BattleAttributes().SetSp(c.before);
    hero->UseSkill(c.skill, {foe});
    EXPECT_EQ(hero->BattleAttributes().sp, c.after) << c.skill;
  }
  EXPECT_EQ(turnsEnded, 4);
  // Four skills but three messages, since Still changes nothing. Setting the SP directly sends
  // none either.
  EXPECT_EQ(shown, 3);
  foe->UseSkill("Idle", {hero});
  EXPECT_EQ(shown, 3) << "only allies have a card to refresh";
}

TEST_F(SkillTest, LeavesOutWhatCannotBeRead) {
  hero->UseSkill("Broken", {foe});
  EXPECT_EQ(Lost(), 10);
  EXPECT_TRUE(Log::Has("Broken", LogLevel::Warning));
  // One past the last type, so no action can exist for it.
  const auto unknown = SkillActionType(EnumCount<SkillActionType>());
  EXPECT_THROW(SkillAction::Create(unknown, "", 0, ElementType::None), std::invalid_argument);
  hero->UseSkill("Nothing", {foe});
  EXPECT_EQ(turnsEnded, 2) << "the turn ends without a skill too";
}

TEST_F(SkillTest, HitsHeavilyWithBodyAndArmour) {
  const struct {
    const char* skill;
    bool heavy;
  } cases[] = {{"", false},          {"Slam", true},   {"CrossArtHorizontal", false},
               {"ShieldSlam", true}, {"Brace", false}, {"Slow", false},
               {"Nothing", false}};
  for (const auto& c : cases) EXPECT_EQ(Skill::IsHeavySkill(c.skill), c.heavy) << c.skill;
}

class SkillPaceTest : public SkillTest {
 protected:
  SkillPaceTest() : SkillTest(TestBattle::Pace::Frames) {}
};

TEST_F(SkillPaceTest, WaitsBetweenItsActions) {
  hero->UseSkill("Slow", {foe});
  // The first hit lands at once. Its delay holds back the second, which falls between 0.4 and 0.6
  // s and ends the turn.
  EXPECT_EQ(Lost(), 10);
  battle.Run(0.4);
  EXPECT_EQ(Lost(), 10);
  EXPECT_EQ(hero->CurrentSkill()->SkillId(), "Slow");
  EXPECT_EQ(turnsEnded, 0);
  battle.Run(0.2);
  EXPECT_EQ(Lost(), 20);
  EXPECT_EQ(turnsEnded, 1);
  EXPECT_EQ(hero->CurrentSkill(), nullptr);
}

TEST_F(SkillPaceTest, StopsWithItsFight) {
  Character* heroInFight = nullptr;
  Character* foeInFight = nullptr;
  // Runs when the fighter with uid A acts, and is used here to get hold of the fighters that the
  // scene made.
  battle.Scene().SetForcedSkill("A", "Slow", [&](Character* actor) {
    heroInFight = actor;
    foeInFight = battle.Scene().GetEnemies()[0].Get();
    return battle.Scene().GetEnemies();
  });
  TestBattle::Fighter a = Fighter(), b = Fighter();
  a.uid = "A", b.uid = "B";
  battle.Scene().StartTestBattle({TestBattle::Make(a)}, {TestBattle::Make(b)}, nullptr);
  ASSERT_TRUE(heroInFight);
  const int hp = foeInFight->BattleAttributes().hp;
  // Ends the fight while Slow waits for its second hit. Two seconds are more than that wait, so a
  // hit or turn end that still came would show.
  battle.Scene().ForceBattleEnd(false);
  battle.Run(2);
  EXPECT_EQ(foeInFight->BattleAttributes().hp, hp);
  EXPECT_EQ(heroInFight->CurrentSkill(), nullptr);
  EXPECT_EQ(turnsEnded, 0);
}

// A turn may begin within the end of the one before, even with the same skill.
TEST_F(SkillPaceTest, StaysCurrentWhenTheNextTurnHasBegun) {
  int turns = 0;
  EventManager::AddListener(BattleEvents::TurnEnd, EventListener([&](const EventParam&) {
                              // Only the first end starts another skill, or the turns would go on
                              // for ever. When the first skill finishes, it must not clear the
                              // current skill, which is the second by then.
                              if (++turns == 1) hero->UseSkill("Slow", {foe});
                            }));
  hero->UseSkill("Slow", {foe});
  // The second Slow began at about 0.5 s and is still waiting at 0.6; by 1.2 s it is done.
  battle.Run(0.6);
  EXPECT_TRUE(hero->CurrentSkill());
  battle.Run(0.6);
  EXPECT_FALSE(hero->CurrentSkill());
  EXPECT_EQ(turns, 2);
}

}  // namespace
}  // namespace sixfold
