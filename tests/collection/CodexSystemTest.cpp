/*
 * Checks the codex: which characters it lists and in what order, how battles, captures and ranks
 * move its progress, and how milestones are claimed. The Record calls write statistics to the
 * player, and the queries combine those with the milestone tables and the list of entries.
 * Progress can therefore exist for a character that is not listed, and it must then stay
 * invisible. The track number 0 stands for battles or captures and 1 for the highest rank.
 */
#include "collection/CodexSystem.h"

#include <gmock/gmock.h>

#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/configs/ConfigTables.h"
#include "support/Allocations.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

using testing::ElementsAre;
using enum CodexSystem::MilestoneState;

constexpr const char* kRefused = "条件未达成，无法领取";

struct CodexSystemTest : testing::Test {
  static std::vector<std::string> Ids(Race race) {
    std::vector<std::string> ids;
    for (const CharacterConfig* config : CodexSystem::GetEntries(race)) ids.push_back(config->characterId);
    return ids;
  }
  TestGame game{TestGame::Start::Empty};
  PlayerData& player = DataManager::GetPlayerData();
};

TEST_F(CodexSystemTest, ListsEntriesInTheConfiguredOrderThenById) {
  // The order names First twice, the hidden Secret and a boss, none of which may show up as an
  // extra entry. Zed and ant are not named and follow by id, where capitals sort before small
  // letters. Form and Demon are left out although they are neither bosses nor hidden.
  const ConfigOverride configs({
      {"Assets/Configs/CharacterConfigs/Test.json", R"([
        {"characterId": "ant"}, {"characterId": "Zed"}, {"characterId": "Second"}, {"characterId": "First"},
        {"characterId": "Secret", "hiddenInCodexUntilUnlocked": true}, {"characterId": "Boss", "isBoss": true},
        {"characterId": "Form", "transformSourceId": "First"}, {"characterId": "Demon"},
        {"characterId": "Rat", "race": "Monster"}, {"characterId": "Bat", "race": "Monster"}])"},
      {"Assets/Configs/CodexConfigs/Test.json",
       R"({"class": "CodexOrderConfig", "humanOrder": ["First", "Secret", "Second", "First", "Boss"]})"},
  });
  EXPECT_THAT(Ids(Race::Human), ElementsAre("First", "Second", "Zed", "ant"));
  EXPECT_THAT(Ids(Race::Monster), ElementsAre("Bat", "Rat"));

  // Rank 6 reaches milestones for all four, so the town would show a reward that cannot be found
  // if unlisted characters counted. Once Secret is unlocked, its recorded rank counts at once.
  for (const char* id : {"Boss", "Form", "Demon", "Secret"}) CodexSystem::RecordMaxRank(id, 6);
  EXPECT_FALSE(CodexSystem::HasAnyClaimable()) << "none of them is listed";
  player.MarkCodexUnlocked("Secret");
  EXPECT_THAT(Ids(Race::Human), ElementsAre("First", "Secret", "Second", "Zed", "ant"));
  EXPECT_TRUE(CodexSystem::HasAnyClaimable());
}

TEST_F(CodexSystemTest, TheGamesOrderNamesEveryEntry) {
  for (const CharacterConfig* config : ConfigManager::GetAllCharacterConfigs()) {
    const auto& order = *ConfigManager::GetCodexOrderConfig()->GetRaceOrder(config->race);
    // An entry missing from the order would still be listed, just behind the others by id, so the
    // mistake would be easy to overlook. Duplicates and names of characters outside the codex fail
    // here too.
    EXPECT_EQ(std::ranges::count(order, config->characterId, &ConfigRef<CharacterConfig>::Id),
              CodexSystem::IsCodexEntry(config) ? 1 : 0)
        << config->characterId;
  }
}

TEST_F(CodexSystemTest, ABattleCountsEachKindOnceAndMovesOnlyMonstersThatCannotBeCaught) {
  const auto summon = CharacterData::Create("Wolf", 1, "summon");
  summon->MarkAsSummon();
  // Two InternMages count as one per battle, the summon does not count, and the empty pointer must
  // be skipped.
  const std::vector party{CharacterData::Create("InternMage", 1, "a"),
                          CharacterData::Create("InternMage", 1, "b"),
                          CharacterData::Create("Mouse", 1, "c"),
                          CharacterData::Create("Hybrid", 1, "d"),
                          summon,
                          {}};
  for (int i = 0; i < 5; ++i) CodexSystem::RecordBattle(party);
  CodexSystem::RecordCapture("Mouse");

  EXPECT_EQ(CodexSystem::GetProgress("InternMage", 0), 5);
  EXPECT_EQ(CodexSystem::GetProgress("Hybrid", 0), 5);
  EXPECT_TRUE(CodexSystem::HasClaimable("InternMage"));
  EXPECT_EQ(player.GetCodexStat("Mouse")->battleCount, 5);
  // Mouse can be caught, so its progress follows the single capture although its five battles are
  // recorded. Hybrid cannot, so its battles count instead.
  EXPECT_EQ(CodexSystem::GetProgress("Mouse", 0), 1);
  EXPECT_FALSE(CodexSystem::HasClaimable("Mouse") || player.IsCodexUnlocked("Wolf"));
}

TEST_F(CodexSystemTest, AMilestonePaysOnce) {
  // The highest rank is kept, so the later 2 and 0 change nothing. A rank alone does not unlock
  // the entry.
  for (const int rank : {3, 2, 0}) CodexSystem::RecordMaxRank("Wolf", rank);
  EXPECT_FALSE(player.IsCodexUnlocked("Wolf"));
  EXPECT_EQ(CodexSystem::TryClaim("Wolf", 1, 1), "");
  // In order: already claimed, not reached with rank 3, below and behind the list, no progress on
  // track 0, and a track that does not exist.
  for (const auto [target, index] : {std::pair{1, 1}, {1, 3}, {1, -1}, {1, 6}, {0, 0}, {2, 0}})
    EXPECT_EQ(CodexSystem::TryClaim("Wolf", target, index), kRefused) << target << " " << index;
  EXPECT_EQ(player.chaosCrystal, 20);
  // Milestones are independent: claiming index 1 neither claims index 0 nor needs it first.
  EXPECT_EQ(CodexSystem::GetMilestoneState("Wolf", 1, 0), Claimable);
  EXPECT_EQ(CodexSystem::GetMilestoneState("Wolf", 1, 1), Claimed);
  EXPECT_EQ(CodexSystem::GetMilestoneState("Wolf", 1, 3), NotReached);
}

TEST_F(CodexSystemTest, AConfigurationReplacesBothTablesAndIsCutToSix) {
  // Just the battle table is given, so the rank table must come out empty instead of keeping its
  // former content. Of the seven milestones the last is cut off.
  const ConfigOverride configs({{"Assets/Configs/CodexConfigs/Test.json", R"({"class": "CodexConfig",
      "battleMilestones": [{"threshold": 1, "chaosCrystal": 7}, {"threshold": 2}, {"threshold": 3}, {"threshold": 4},
                           {"threshold": 5}, {"threshold": 6}, {"threshold": 7}]})"}});
  EXPECT_EQ(CodexSystem::GetMilestones(0).size(), 6u);
  EXPECT_TRUE(CodexSystem::GetMilestones(1).empty());
  CodexSystem::RecordCapture("Mouse");
  EXPECT_EQ(CodexSystem::TryClaim("Mouse", 0, 0), "");
  EXPECT_EQ(player.chaosCrystal, 7);
}

TEST_F(CodexSystemTest, TheTownsQuestionAllocatesNothing) {
  // Called before the count is taken, so that anything built on first use is not charged to the
  // question itself.
  CodexSystem::HasClaimable("Mouse");
  const auto before = Allocations();
  EXPECT_FALSE(CodexSystem::HasAnyClaimable());
  EXPECT_EQ(Allocations(), before);
}

}  // namespace
}  // namespace sixfold
