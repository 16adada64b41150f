/*
 * Runs the checker over the game's own configs and over small faulty ones, and compares the
 * findings, which are plain strings. A finding names the file, then the record, then the trouble.
 * A ConfigOverride puts its records in place before ConfigCheck::Run reads them, so it has to be
 * alive during the call. The later tests go below the checker, to the parameter formats of actions
 * and effects and to the building of asset addresses, where an empty answer from CheckParam means
 * that the text is accepted.
 */
#include <gmock/gmock.h>

#include <fstream>

#include "Game.h"
#include "data/configs/ConfigCheck.h"
#include "data/configs/ConfigTables.h"
#include "data/configs/ParamFormat.h"
#include "engine/core/Log.h"
#include "engine/platform/TemporaryData.h"

namespace sixfold {
namespace {

using testing::Contains;
using testing::EndsWith;

TEST(ConfigData, WorksInTheGame) {
  RegisterGameClasses();  // with the rules of other folders
  // Each finding becomes a failure of its own, so one run lists everything that is wrong in the
  // configs.
  for (const std::string& finding : ConfigCheck::Run()) ADD_FAILURE() << finding;
}

TEST(ConfigCheck, NamesFileAndRecord) {
  // The records refer to each other across folders: the skill Bite exists so that just "Gone" is
  // missing from Wolf, and One and Two cast each other, so the loop has to be reported for both.
  // The map is 1 wide and 2 high, which puts its second tile, the one with the unknown enemy, at
  // (0, 1).
  const ConfigOverride configs({
      {"Assets/Configs/CharacterConfigs/Test.json",
       R"({"characterId": "Wolf", "characterName": "灰狼", "skills": ["Bite", "Gone"]})"},
      {"Assets/Configs/SkillConfigs/Test.json", R"([
        {"skillId": "Bite", "skillName": "撕咬", "skillActions": [{"type": "CauseDamage", "param": "150%Magic"}, {"type": "PlaySound", "param": "Woof"}]},
        {"skillId": "One", "skillName": "一", "skillActions": [{"type": "CastSkill", "param": "Two"}]},
        {"skillId": "Two", "skillName": "二", "skillActions": [{"type": "CastSkillRandomTarget", "param": "One,3"}]}])"},
      {"Assets/Configs/LevelConfigs/Test.json",
       R"([{"levelId": "1", "regionId": "Sea", "map": {"width": 1, "height": 2, "tiles": [
        {"type": "Road"}, {"type": "Boss", "enemies": [{"enemyId": "Whale", "level": 1}]}]}}, {"levelId": "1"}])"},
      {"Assets/Configs/GuideConfigs/Test.json",
       R"([{"guideId": "A", "steps": [{"dialogueId": "Gone"}]}, {"guideId": "A"}])"},
  });
  const auto findings = ConfigCheck::Run();
  for (const char* expected : {
           "Assets/Configs/CharacterConfigs/Test.json: Wolf: has no aptitude",
           "Assets/Configs/CharacterConfigs/Test.json: Wolf: refers to \"Gone\", which does not exist",
           "Assets/Configs/SkillConfigs/Test.json: Bite: CauseDamage: \"150%Magic\": \"150%Magic\" is no damage",
           "Assets/Configs/SkillConfigs/Test.json: Bite: PlaySound: no asset Assets/Audio/Sound/Woof.ogg",
           "Assets/Configs/SkillConfigs/Test.json: One: casts itself",
           "Assets/Configs/SkillConfigs/Test.json: Two: casts itself",
           "Assets/Configs/LevelConfigs/Test.json: 1: RegionConfigs has no \"Sea\"",
           "Assets/Configs/LevelConfigs/Test.json: 1: tile (0, 1): CharacterConfigs has no \"Whale\"",
           "Assets/Configs/LevelConfigs/Test.json: 1: hidden by another level of this id, or without one",
           "Assets/Configs/GuideConfigs/Test.json: A: DialogueConfigs has no \"Gone\"",
           "Assets/Configs/GuideConfigs/Test.json: A: another guide has this id",
       })
    EXPECT_THAT(findings, Contains(expected));
}

TEST(ConfigCheck, FindsSlipsInCodexRecords) {
  const ConfigOverride configs({
      {"Assets/Configs/CodexConfigs/A.json", R"({"class": "CodexOrderConfig", "humanOder": []})"},
      {"Assets/Configs/CodexConfigs/B.json", R"({"rankMilestones": []})"},
      {"Assets/Configs/CodexConfigs/C.json",
       R"({"class": "CodexConfig", "rankMilestones": [{}, {}, {}, {}, {}, {}, {}]})"},
  });
  std::vector<std::string> findings = ConfigCheck::Run();
  // Findings from other folders are dropped because the match below is exact: one finding for each
  // of the three files, and an extra one fails the test.
  std::erase_if(findings, [](const std::string& finding) { return finding.find("CodexConfigs") == finding.npos; });
  // Codex records have no id, so the place between the two colons, where other findings name the
  // record, is empty.
  EXPECT_THAT(findings,
              testing::UnorderedElementsAre(EndsWith("A.json: : humanOder: unknown member"),
                                            EndsWith(R"(B.json: "class" must be "CodexConfig" or "CodexOrderConfig")"),
                                            EndsWith("C.json: : a track has more than six milestones")));
}

TEST(ConfigCheck, ABountysEnemiesFitOnItsCard) {
  // Both edges of the range are tried from either side: 1 and 3 enemies fit, 0 and 4 do not. A
  // count of 0 gives an empty list, which must be reported as well.
  for (const auto& [count, fits] : {std::pair{0, false}, {1, true}, {3, true}, {4, false}}) {
    const std::string enemies = Join(std::vector<std::string>(size_t(count), R"({"enemyId": "Wolf"})"), ", ");
    const std::string task = R"({"taskType": "Challenge", "challengeEnemies": [)" + enemies + "]}";
    const ConfigOverride bounties(
        {{"Assets/Configs/BountyConfigs/Test.json", R"({"rankPools": [{"entries": [)" + task + "]}]}"}});
    // A bad count must be reported exactly once, a good one not at all.
    EXPECT_THAT(ConfigCheck::Run(), Contains(testing::HasSubstr("needs 1 to 3 enemies")).Times(fits ? 0 : 1)) << count;
  }
}

TEST(ConfigCheck, FindsRecordsThatNoTableReads) {
  const TemporaryData data;
  const std::filesystem::path folder = data.folder / "Assets/Configs/PetConfigs";
  // The folder has to contain a file and be known as an asset root before the check runs. The
  // finding names the folder, not Cat.json.
  std::filesystem::create_directories(folder);
  std::ofstream(folder / "Cat.json") << "{}";
  Assets::AddRoot(data.folder);
  EXPECT_THAT(ConfigCheck::Run(), Contains("Assets/Configs/PetConfigs: no table reads it"));
}

TEST(ConfigCheck, TakesRulesOfOtherFolders) {
  // Rules and parameter checks live in registries that outlast the test. The rule here reports by
  // a call, while the parameter check returns its complaint as text. Both rely on the game's own
  // Fireball, which has an ApplyStatus action.
  ConfigCheck::Rules<SkillConfig>().push_back([](const SkillConfig& skill, const ConfigCheck::Report& report) {
    if (skill.skillId == "Fireball") report("too hot");
  });
  ParamChecks<SkillActionType>()[SkillActionType::ApplyStatus] = [](std::string_view) {
    return std::string("too cold");
  };
  const auto findings = ConfigCheck::Run();
  // Both entries must come out again, or later runs of the checker in this process would still
  // report them. pop_back takes the right rule because nothing was added after it.
  ConfigCheck::Rules<SkillConfig>().pop_back();
  ParamChecks<SkillActionType>().erase(SkillActionType::ApplyStatus);
  EXPECT_THAT(findings, Contains(EndsWith(": Fireball: too hot")));
  EXPECT_THAT(findings, Contains(EndsWith(": Fireball: ApplyStatus: too cold")));
}

TEST(ParamFormat, TakesWhatTheGameReads) {
  // Parameters that name a skill are looked up in the tables, so Bite and Howl must exist, and
  // Growl must not, for the rows below to mean what they say.
  const ConfigOverride configs(
      {{"Assets/Configs/SkillConfigs/Test.json", R"([{"skillId": "Bite"}, {"skillId": "Howl"}])"}});
  using enum SkillActionType;
  // Each row pairs an accepted text with a near miss for the same action. A chance of 60 passes
  // while 101 does not, and a plain 120 is a valid damage while "+200" after a percentage is
  // refused. The empty third field in "Taunt,2,,Slime" is allowed, but the buff's name must match
  // in case, so "taunt" fails.
  const struct {
    SkillActionType type;
    const char* good;
    const char* bad;
  } actions[] = {
      {CauseDamage, "120", "120%"},
      {CauseDamage, "150%MagicAttack+20%Speed", "200%PhysicalAttack+200"},
      {CauseDamageByChance, "80%PhysicalAttack,3,60", "80%PhysicalAttack,3,101"},
      {CauseDamageLifesteal, "100%PhysicalAttack,30%", "100%PhysicalAttack"},
      {AddBuff, "Taunt,2,,Slime", "taunt,2"},
      {AddBuff, "AddAttack,-1,20%", "AddAttack,2"},
      {AddBuff, "ElementDamageUp,3,Fire:25", "ElementDamageUp,3,Fire"},
      {AddBuff, "OnHitApplyBuff,3,30:Poison:3:2", "OnHitApplyBuff,3,30:Poison"},
      {AddBuff, "SkillOverride,-1,Bite:Howl|Howl:Bite", "SkillOverride,-1,Bite:Growl"},
      {AddBuff, "SnakeKinEmpower,3,Hydra:15", "SnakeKinEmpower,3,Hydra"},
      {ApplyStatusStacks, "fire,2,3", "heat"},
      {ChargeSp, "", "much"},
      {Heal, "25%MaxHp", "25%MaxHp+10%Luck"},
      {RemoveBuff, "Stun,self", "Stun,all"},
      {Summon, "character,Mouse,selfLevel,50", "character,Mouse"},
      {Summon, "", "clone"},
      {CastSkillRandomTarget, "Bite,3", "Growl"},
      {CastSkillRandomTarget, "Bite,1,Opponents", "Bite,1,All"},
      {TransferSp, "", "10"},
  };
  for (const auto& [type, good, bad] : actions) {
    EXPECT_EQ(CheckParam(type, good), "") << ToName(type) << " " << good;
    EXPECT_NE(CheckParam(type, bad), "") << ToName(type) << " " << bad;
  }
  // The type of the enum value selects the rules, so assist, trinket and item effects go through
  // the same call as skill actions. An empty text is no free pass: ChargeSp takes it, Revive does
  // not.
  EXPECT_EQ(CheckParam(AssistEffectType::SacrificeBuff, "10,RegionEmpowered,Speed:10,Luck:5"), "");
  EXPECT_NE(CheckParam(AssistEffectType::Modifier, "speed,10%"), "");
  EXPECT_EQ(CheckParam(TrinketEffectType::FirstRoundLuck, "10,20,3,5"), "");
  EXPECT_NE(CheckParam(TrinketEffectType::FirstRoundLuck, "10,5"), "");
  EXPECT_NE(CheckParam(ItemEffectType::Revive, ""), "");
}

TEST(AssetNames, GetFolderAndExtension) {
  // A bare name is trimmed and gets both folder and extension.
  EXPECT_EQ(EffectAddress(" Boom "), "Assets/Prefabs/Effect/Boom.prefab");
  // A name that already has a folder keeps it: backslashes become slashes and just the extension
  // is added.
  EXPECT_EQ(EffectAddress("Effect\\Skill\\Boom"), "Effect/Skill/Boom.prefab");
  EXPECT_EQ(EffectAddress(""), "");
  EXPECT_EQ(SoundAddress("Slash"), "Assets/Audio/Sound/Slash.ogg");
  // With folder and extension given, the address stays as it is, and .wav is not turned into .ogg.
  EXPECT_EQ(SoundAddress("Sound/Slash.wav"), "Sound/Slash.wav");
}

}  // namespace
}  // namespace sixfold
