/*
 * Looks up configs by id and checks what comes back for good, unknown, repeated and broken
 * records. Most tests lay a ConfigOverride over the tables, which builds them anew from the given
 * JSON, and then ask ConfigManager through its static methods. Problems surface in two ways: as a
 * ConfigError that is thrown, or as an entry in the log, which is shared and therefore cleared
 * before it is examined.
 */
#include "data/ConfigManager.h"

#include <gmock/gmock.h>

#include "data/configs/ConfigTables.h"
#include "engine/core/Log.h"

namespace sixfold {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

TEST(ConfigManager, AnswersForUnknownIdsAsEachKindDoes) {
  EXPECT_THROW(ConfigManager::GetUIConfig("PnlNowhere"), ConfigError);
  EXPECT_THROW(ConfigManager::GetCharacterConfig(""), ConfigError);
  EXPECT_THROW(ConfigManager::GetItemConfig("Nothing"), ConfigError);
  // The count of the enum's values is used as an id just past the last one.
  EXPECT_THROW(ConfigManager::GetBuffConfig(BuffId(EnumCount<BuffId>())), ConfigError);

  // The lookups up to the check for an empty log return null silently. Those that also warn have
  // to come after it.
  Log::Clear();
  EXPECT_EQ(ConfigManager::FindCharacterConfig("Nobody"), nullptr);
  EXPECT_EQ(ConfigManager::FindSkillConfig(""), nullptr);
  EXPECT_FALSE(ConfigManager::HasCharacterConfig(""));
  EXPECT_EQ(ConfigManager::GetLevelConfig(""), nullptr);
  EXPECT_EQ(ConfigManager::GetActivityConfig("Nothing"), nullptr);
  EXPECT_TRUE(Log::Entries().empty());

  EXPECT_EQ(ConfigManager::GetSkillConfig("Nothing"), nullptr);
  EXPECT_EQ(ConfigManager::GetTrinketConfig(""), nullptr);
  EXPECT_TRUE(Log::Has("未找到技能配置: Nothing", LogLevel::Warning));
  EXPECT_TRUE(Log::Has("未找到饰品配置: ", LogLevel::Warning));
}

TEST(ConfigManager, LaterLevelsReplaceEarlierOnesOfTheSameId) {
  const ConfigOverride configs(
      {{"Assets/Configs/LevelConfigs/1.json", R"([{"levelId": "7", "clearGold": 1}, {"levelId": ""}])"},
       {"Assets/Configs/LevelConfigs/2.json", R"({"levelId": "7", "clearGold": 2})"}});
  // Both files define level 7, and the second wins with 2 gold. The list still holds three
  // records, with the replaced one and the one without an id.
  EXPECT_EQ(ConfigManager::GetLevelConfig("7")->ClearGold(), 2);
  EXPECT_EQ(ConfigManager::GetLevelConfig(""), nullptr);
  EXPECT_EQ(ConfigManager::Tables().levels.list.size(), 3u);
}

TEST(ConfigManager, ARepeatedIdIsAnErrorThatNamesBothFiles) {
  // Kept to compare addresses at the end: the failed override must leave the earlier tables in
  // place, so pointers into them stay valid.
  const auto* wolf = ConfigManager::FindCharacterConfig("Wolf");
  try {
    ConfigOverride configs({{"Assets/Configs/CharacterConfigs/A.json", R"({"characterId": "Wolf"})"},
                            {"Assets/Configs/CharacterConfigs/B.json", R"({"characterId": "Wolf"})"}});
    FAIL() << "no error";
  } catch (const ConfigError& error) {
    EXPECT_THAT(error.what(), AllOf(HasSubstr("B.json: Wolf"), HasSubstr("A.json")));
  }
  EXPECT_EQ(ConfigManager::FindCharacterConfig("Wolf"), wolf);
}

TEST(ConfigManager, SortsTheSkinsOfACharacter) {
  const ConfigOverride configs({{"Assets/Configs/SkinConfigs/Skins.json", R"([
    {"characterId": "Wolf", "skinId": "B", "order": 2}, {"characterId": "Wolf", "skinId": "C", "order": 1},
    {"characterId": "Wolf", "skinId": "A", "order": 1}, {"characterId": "Wolf", "skinId": ""}, {"characterId": "", "skinId": "D"}])"}});
  std::vector<std::string> ids;
  for (const CharacterSkinConfig* skin : ConfigManager::GetCharacterSkins("Wolf")) ids.push_back(skin->SkinId());
  // A and C share order 1, so the id decides between them, although C comes first in the file. B
  // follows with order 2, and the skin without an id is left out.
  EXPECT_THAT(ids, ElementsAre("A", "C", "B"));
  EXPECT_EQ(ConfigManager::GetAllSkinConfigs().size(), 5u);
  EXPECT_EQ(ConfigManager::GetCharacterSkinConfig("Wolf", "C")->Order(), 1);
  EXPECT_EQ(ConfigManager::GetCharacterSkinConfig("Wolf", ""), nullptr);
  EXPECT_EQ(ConfigManager::GetCharacterSkinConfig("Nobody", "A"), nullptr);
  // Characters without skins share one empty list, hence the comparison of addresses.
  EXPECT_EQ(&ConfigManager::GetCharacterSkins(""), &ConfigManager::GetCharacterSkins("Nobody"));
}

TEST(ConfigManager, TellsTwoClassesInOneFolderApart) {
  const ConfigOverride configs(
      {{"Assets/Configs/CodexConfigs/1.json", R"({"class": "CodexOrderConfig", "monsterOrder": ["Wolf"]})"},
       {"Assets/Configs/CodexConfigs/2.json",
        R"({"class": "CodexConfig", "rankMilestones": [{"threshold": 3, "chaosCrystal": 20}]})"}});
  // The "class" member decides which type a record becomes, as the folder is the same for both.
  EXPECT_EQ(ConfigManager::GetCodexConfig()->RankMilestones().at(0).Threshold(), 3);
  EXPECT_EQ(ConfigManager::GetCodexOrderConfig()->GetRaceOrder(Race::Monster)->at(0).Id(), "Wolf");
}

TEST(ConfigManager, ABrokenFileIsNamedAndTheOthersLoad) {
  Log::Clear();
  const ConfigOverride configs(
      {{"Assets/Configs/SkillConfigs/A.json", R"([{"skillId": "Lost"}, {"skillId": )"},
       {"Assets/Configs/SkillConfigs/B.json", R"([{"skillId": "Slam", "intent": "Atack", "spGian": 5}])"}});
  // The array breaks off in its second record, and the complete first one is lost with it. In
  // B.json the bad members are logged, but Slam itself still loads.
  EXPECT_EQ(ConfigManager::FindSkillConfig("Lost"), nullptr);
  ASSERT_NE(ConfigManager::FindSkillConfig("Slam"), nullptr);
  EXPECT_TRUE(Log::Has("Assets/Configs/SkillConfigs/A.json: ", LogLevel::Error));
  EXPECT_TRUE(Log::Has("B.json: Slam: [0].intent: unknown name \"Atack\"", LogLevel::Error));
  EXPECT_TRUE(Log::Has("B.json: Slam: [0].spGian: unknown member", LogLevel::Error));
  Log::Clear();
}

TEST(ConfigManager, WithoutALevelTableNobodyRises) {
  const ConfigOverride configs({{"Assets/Configs/LevelExpConfigs/None.json", "[]"}});
  // With no table the need is the largest int, so a level is out of reach, while the maximum level
  // falls back to 100.
  EXPECT_EQ(ConfigManager::GetExpToNext(5), 2147483647);
  EXPECT_EQ(ConfigManager::GetMaxLevel(), 100);
}

}  // namespace
}  // namespace sixfold
