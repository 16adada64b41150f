/*
 * Asks battle AIs for decisions and compares them as text, without carrying any of them out. One
 * enemy, Me, faces allies that a test adds with chosen values; Decide hands it a list of skills
 * and turns the answer into a skill and its targets. HP, SP, buffs and what an AI remembers of
 * earlier turns stay as they are between calls, so the order of the checks matters. The last tests
 * cover the factory that maps keys to AIs and the data check for such keys.
 */
#include <gmock/gmock.h>

#include "battle_ai/BattleAIFactory.h"
#include "battle_ai/DefaultBattleAI.h"
#include "battle_ai/SlimeTrialBattleAI.h"
#include "collection/TrinketBattleSystem.h"
#include "data/configs/ConfigCheck.h"
#include "data/configs/ConfigTables.h"
#include "support/TestBattle.h"

namespace sixfold {
namespace {

// Fields left out take their defaults; Bite and DemonHostClaw end up as attacks on a single
// target.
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
  // Replaces the actor's skills on each call. No decision gives an empty text, and a decision
  // without targets gives the skill's name alone, as in "DemonGodClaw".
  std::string Decide(IBattleAI& ai, std::vector<std::string> skills) {
    actor->Data()->SetBaseSkills(std::move(skills));
    const auto decision = ai.Decide(actor, &battle.Scene());
    if (!decision) return "";
    std::string text = decision->SkillId;
    for (const Ref<Character>& target : decision->Targets) text += " " + target->Uid();
    return text;
  }
  // Numbers the allies by how many there are already: the first is A0, the next A1.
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
  // Thorns is passive and Nothing is in no table, so both have to be passed over. The same list is
  // asked again and again while the actor changes: the buff comes on the first turn, the heal at 1
  // HP, and once there is SP for it, Storm goes before the heal.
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
  // Of 90, 40 and 40 the lowest counts, and of two equals the first: A1.
  AddFoe(90), AddFoe(40), AddFoe(40);
  for (const char* key : {"Boar", "Wolf"}) {
    const auto ai = BattleAIFactory::Create(key);
    EXPECT_EQ(Decide(*ai, {"Guard", "Shot"}), "Shot A1") << key;
    EXPECT_EQ(Decide(*ai, {"Sweep"}), "Sweep A0 A1 A2") << key;
    actor->BattleAttributes().SetSp(100);
    EXPECT_EQ(Decide(*ai, {"Shot", "Storm"}), "Storm A0 A1 A2") << key;
    actor->BattleAttributes().SetSp(0);
  }

  // Collects what comes out of 300 decisions. The sets are compared exactly, so this has to be
  // enough tries to see each choice, and it also shows what is not chosen, such as Bite when
  // DemonHostClaw is there.
  const auto seen = [&](IBattleAI& ai, const std::vector<std::string>& skills) {
    std::set<std::string> decisions;
    for (int i = 0; i < 300; ++i) decisions.insert(Decide(ai, skills));
    return decisions;
  };
  const auto bear = BattleAIFactory::Create("Bear");
  EXPECT_EQ(seen(*bear, {"Bite", "Guard"}), (std::set<std::string>{"Bite A0", "Bite A1", "Bite A2", "Guard Me"}));
  const auto host = BattleAIFactory::Create("DemonHost");
  EXPECT_EQ(seen(*host, {"Bite", "DemonHostClaw"}),
            (std::set<std::string>{"DemonHostClaw A0", "DemonHostClaw A1", "DemonHostClaw A2"}));
  EXPECT_EQ(Decide(*host, {"Cheer", "Bite"}), "Cheer Me") << "its first turn as the default";
}

TEST_F(BattleAITest, BeastsFollowTaunts) {
  AddFoe(40);
  Character* taunter = AddFoe(90);
  // Without the taunt the wolf would go for A0, who has only 40 HP. The taunt steers single-target
  // skills, and only while its source lives.
  actor->GetBuffController().AddBuff(BuffId::Taunt, actor, taunter, 2);
  const auto wolf = BattleAIFactory::Create("Wolf");
  EXPECT_EQ(Decide(*wolf, {"Shot"}), "Shot A1");
  EXPECT_EQ(Decide(*wolf, {"Sweep"}), "Sweep A0 A1");
  taunter->BattleAttributes().SetHp(0);
  EXPECT_EQ(Decide(*wolf, {"Shot"}), "Shot A0");
}

TEST_F(BattleAITest, MiceAndSlimesSaveTheirPower) {
  AddFoe(100);
  actor->BattleAttributes().SetMaxHp(100);
  actor->BattleAttributes().SetSp(100);
  const auto slime = BattleAIFactory::Create("Slime");
  // Half the HP is the border: at 51 of 100 the slime bites, at 50 it uses its SP skill.
  actor->BattleAttributes().SetHp(51);
  EXPECT_EQ(Decide(*slime, {"Bite", "Storm"}), "Bite A0");
  actor->BattleAttributes().SetHp(50);
  EXPECT_EQ(Decide(*slime, {"Bite", "Storm"}), "Storm A0");
  const auto mouse = BattleAIFactory::Create("Mouse");
  EXPECT_EQ(Decide(*mouse, {"Bite", "Storm"}), battle.Scene().HasSummonVacancy(actor) ? "Storm A0" : "Bite A0");
}

TEST_F(BattleAITest, TheDemonGodFollowsTheRounds) {
  Character* first = AddFoe(50);
  Character* second = AddFoe(90);
  const auto god = BattleAIFactory::Create("DemonGodTrial");
  const auto round = [&](int number) {
    TrinketBattleSystem::SetCurrentRound(number);
    // The first answer gets a variable because the order in which the operands of + are evaluated
    // is not fixed, and the AI's first and second answers in a round can differ.
    const std::string opening = Decide(*god, {});
    return opening + ", " + Decide(*god, {});
  };
  // Stealth keeps a fighter from being picked as a single target; the roar still reaches both A0
  // and A1.
  const auto hide = [](Character* foe) { foe->GetBuffController().AddBuff(BuffId::Stealth, foe, foe, 9); };
  hide(first);
  EXPECT_EQ(round(1), "DemonGodRoar A0 A1, DemonGodMarkCast A1");
  first->GetBuffController().RemoveAllBuffs();
  EXPECT_EQ(round(2), "DemonGodRoar A0 A1, DemonGodClaw A1");
  hide(second);
  EXPECT_EQ(round(4), "DemonGodRoar A0 A1, DemonGodClaw A0") << "the marked one is out of sight";
  hide(first);
  EXPECT_EQ(round(5), "DemonGodRoar A0 A1, DemonGodMarkCast");
  EXPECT_EQ(round(6), "DemonGodRoar A0 A1, DemonGodClaw");
  EXPECT_EQ(round(10), "DemonGodFinale A0 A1, DemonGodFinale A0 A1");
}

TEST_F(BattleAITest, TheBossOfASlimeTrialAimsAtTheWeaknessThatItTests) {
  const auto add = [&](const char* uid, int constitution, int tenacity, int agility) {
    const CharacterAttributesConfig aptitude{.Constitution = constitution, .Tenacity = tenacity, .Agility = agility};
    return battle.AddAlly({.aptitude = aptitude, .uid = uid});
  };
  actor->GetBuffController().AddBuff(BuffId::Taunt, actor, add("Taunter", 50, 50, 50), 2);
  // Soft and Slow share the lowest tenacity, and Soft, who joined first, is the one expected. No
  // fighter here is given a luck of its own, so that rule leads to the taunter, like no rule at
  // all.
  add("Frail", 10, 50, 50), add("Soft", 50, 10, 50), add("Slow", 50, 10, 10);
  SlimeTrialBattleAI boss;
  EXPECT_EQ(Decide(boss, {"DemonHostClaw"}), "DemonHostClaw Taunter");
  const std::pair<AttributeKey, std::string> rules[] = {{AttributeKey::Luck, "Taunter"},
                                                        {AttributeKey::Constitution, "Frail"},
                                                        {AttributeKey::Tenacity, "Soft"},
                                                        {AttributeKey::Agility, "Slow"}};
  for (const auto& [rule, target] : rules) {
    actor->Data()->slimeTrialRule = rule;
    EXPECT_EQ(Decide(boss, {"DemonHostClaw"}), "DemonHostClaw " + target);
  }
  EXPECT_EQ(Decide(boss, {"Sweep"}), "Sweep Taunter Frail Soft Slow");
}

TEST(BattleAIFactory, KnowsItsKeysToTheLetter) {
  const auto isDefault = [](const char* key) {
    const auto made = BattleAIFactory::Create(key);
    // typeid looks at the object behind a reference, so this tells the AI's real class; made
    // itself is only a pointer.
    const IBattleAI& ai = *made;
    return typeid(ai) == typeid(DefaultBattleAI);
  };
  for (const char* key : {"Slime", "Durid", "FrostBane"}) EXPECT_FALSE(isDefault(key)) << key;
  for (const char* key : {"slime", "Druid", "Frostbane", "", "Default"}) EXPECT_TRUE(isDefault(key)) << key;
}

TEST(BattleAIFactory, TheDataCheckRefusesUnknownKeys) {
  const ConfigOverride configs({{"Assets/Configs/CharacterConfigs/Test.json",
                                 R"([{"characterId": "Typo", "aiId": "Druid"}, {"characterId": "Plain"}])"}});
  const TestBattle registersTheCheck;
  const auto findings = ConfigCheck::Run();
  // Exactly one finding: the character without an AI key is not reported.
  EXPECT_THAT(findings, testing::Contains(testing::HasSubstr("no AI has the key")).Times(1));
  EXPECT_THAT(findings, testing::Contains(testing::EndsWith("Typo: no AI has the key \"Druid\"")));
}

}  // namespace
}  // namespace sixfold
