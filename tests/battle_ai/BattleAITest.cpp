#include <gtest/gtest.h>

#include "battle_ai/BattleAIFactory.h"
#include "battle_ai/BeastBattleAIs.h"
#include "data/configs/ConfigTables.h"
#include "support/TestBattle.h"

namespace sixfold {
namespace {

const ConfigFile kSkills{"Assets/Configs/SkillConfigs/Test.json", R"([
  {"skillId": "Bite"},
  {"skillId": "Shot", "skillTargetType": "Ranged"},
  {"skillId": "Sweep", "skillTargetType": "EnemyAll"},
  {"skillId": "Guard", "skillTargetType": "Self", "intent": "Buff"},
  {"skillId": "Cheer", "skillTargetType": "AllyAll", "intent": "Buff"},
  {"skillId": "Mend", "skillTargetType": "AllySingle", "intent": "Heal"},
  {"skillId": "Curse", "skillTargetType": "Ranged", "intent": "Debuff"},
  {"skillId": "Wait", "skillTargetType": "Self", "intent": "Pass"},
  {"skillId": "Thorns", "skillTargetType": "Self", "isPassive": true},
  {"skillId": "Storm", "skillTargetType": "EnemyAll", "isSpSkill": true},
  {"skillId": "DemonHostClaw"}
])"};

// What an enemy decides against the allies A0, A1 …: "Bite A1".
class BattleAITest : public testing::Test {
 protected:
  std::string Decide(IBattleAI& ai, std::vector<std::string> skills) {
    actor->Data()->SetBaseSkills(std::move(skills));
    const auto decision = ai.Decide(actor, &battle.Scene());
    if (!decision) return "";
    std::string text = decision->SkillId;
    for (const Ref<Character>& target : decision->Targets) text += " " + target->Uid();
    return text;
  }
  Character* AddFoe(int hp) {
    const std::string uid = "A" + std::to_string(battle.Scene().GetAllies().size());
    Character* foe = battle.AddAlly({.aptitude = CharacterAttributesConfig{.Constitution = 100}, .uid = uid});
    foe->BattleAttributes().SetHp(hp);
    return foe;
  }

  ConfigOverride configs{{kSkills}};
  TestBattle battle;
  Character* actor = battle.AddEnemy(
      {.characterId = "Wolf", .aptitude = CharacterAttributesConfig{.Constitution = 30}, .skills = {{}}, .uid = "Me"});
};

TEST_F(BattleAITest, TheDefaultChoosesByWhatSkillsAreFor) {
  AddFoe(100), AddFoe(50);
  DefaultBattleAI ai;
  const auto decide = [&](std::vector<std::string> skills) { return Decide(ai, std::move(skills)); };
  const std::vector<std::string> all{"Thorns", "Nothing", "Bite", "Sweep", "Guard", "Mend", "Curse", "Storm"};
  EXPECT_EQ(decide(all), "Guard Me") << "an opening buff";
  EXPECT_EQ(decide(all), "Curse A0");
  actor->BattleAttributes().SetHp(1);
  EXPECT_EQ(decide(all), "Mend Me");
  actor->BattleAttributes().SetSp(100);
  EXPECT_EQ(decide(all), "Storm A0 A1");
  actor->BattleAttributes().SetSp(0);

  EXPECT_EQ(decide({"Bite", "Sweep"}), "Sweep A0 A1") << "several opponents";
  EXPECT_EQ(decide({"Bite", "Guard"}), "Bite A0");
  EXPECT_EQ(decide({"Wait", "Guard"}), "Wait Me");
  EXPECT_EQ(decide({"Thorns", "Storm", "Nothing"}), "");
  battle.Scene().GetAllies()[0]->BattleAttributes().SetHp(0);
  EXPECT_EQ(decide({"Sweep", "Bite"}), "Bite A1") << "a single opponent";
}

TEST_F(BattleAITest, BeastsPickTheirPrey) {
  AddFoe(90), AddFoe(40), AddFoe(40);
  for (const char* key : {"Boar", "Wolf"}) {
    const auto ai = BattleAIFactory::Create(key);
    EXPECT_EQ(Decide(*ai, {"Guard", "Shot"}), "Shot A1") << key;
    EXPECT_EQ(Decide(*ai, {"Sweep"}), "Sweep A0 A1 A2") << key;
    actor->BattleAttributes().SetSp(100);
    EXPECT_EQ(Decide(*ai, {"Shot", "Storm"}), "Storm A0 A1 A2") << key;
    actor->BattleAttributes().SetSp(0);
  }

  const auto seen = [&](IBattleAI& ai, const std::vector<std::string>& skills) {
    std::set<std::string> decisions;
    for (int i = 0; i < 300; ++i) decisions.insert(Decide(ai, skills));
    return decisions;
  };
  BearBattleAI bear;
  EXPECT_EQ(seen(bear, {"Bite", "Guard"}), (std::set<std::string>{"Bite A0", "Bite A1", "Bite A2", "Guard Me"}));
  DemonHostBattleAI host;
  EXPECT_EQ(seen(host, {"Bite", "DemonHostClaw"}),
            (std::set<std::string>{"DemonHostClaw A0", "DemonHostClaw A1", "DemonHostClaw A2"}));
  EXPECT_EQ(Decide(host, {"Cheer", "Bite"}), "Cheer Me") << "its first turn as the default";
}

TEST_F(BattleAITest, BeastsFollowTaunts) {
  AddFoe(40);
  Character* taunter = AddFoe(90);
  actor->GetBuffController().AddBuff(BuffId::Taunt, actor, taunter, 2);
  WolfBattleAI wolf;
  EXPECT_EQ(Decide(wolf, {"Shot"}), "Shot A1");
  EXPECT_EQ(Decide(wolf, {"Sweep"}), "Sweep A0 A1");
  taunter->BattleAttributes().SetHp(0);
  EXPECT_EQ(Decide(wolf, {"Shot"}), "Shot A0");
}

TEST_F(BattleAITest, MiceAndSlimesSaveTheirPower) {
  AddFoe(100);
  actor->BattleAttributes().SetMaxHp(100);
  actor->BattleAttributes().SetSp(100);
  SlimeBattleAI slime;
  actor->BattleAttributes().SetHp(51);
  EXPECT_EQ(Decide(slime, {"Bite", "Storm"}), "Bite A0");
  actor->BattleAttributes().SetHp(50);
  EXPECT_EQ(Decide(slime, {"Bite", "Storm"}), "Storm A0");
  MouseBattleAI mouse;
  EXPECT_EQ(Decide(mouse, {"Bite", "Storm"}), battle.Scene().HasSummonVacancy(actor) ? "Storm A0" : "Bite A0");
}

TEST(BattleAIFactory, KnowsItsKeysToTheLetter) {
  TestBattle battle;
  const auto make = [](const char* key) { return BattleAIFactory::Create(key); };
  EXPECT_TRUE(dynamic_cast<SlimeBattleAI*>(make("Slime").get()));
  for (const char* key : {"slime", "", "Nobody"}) {
    EXPECT_FALSE(dynamic_cast<SlimeBattleAI*>(make(key).get())) << key;
    EXPECT_TRUE(dynamic_cast<DefaultBattleAI*>(make(key).get())) << key;
  }
}

}  // namespace
}  // namespace sixfold
