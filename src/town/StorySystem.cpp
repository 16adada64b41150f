/*
 * Reads and writes the id of the pending story battle in the player's record, and builds that
 * battle's enemies from it.
 */
#include "town/StorySystem.h"

#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "roster/RankSystem.h"

namespace sixfold {

std::optional<std::string> StorySystem::GetPendingBattle() {
  const std::string& storyId = DataManager::GetPlayerData().StoryPendingBattle();
  if (storyId.empty()) return std::nullopt;
  return storyId;
}

std::vector<EnemySpawn> StorySystem::BuildPendingEnemies() {
  constexpr int kLevel = 50;
  // With nothing pending the optional is unequal to the id as well, so both cases give an empty
  // list.
  if (GetPendingBattle() != kStory20Battle) return {};
  return {{"BossStory20_SerpentSiren", kLevel, RankSystem::GetRankForLevel(kLevel)}};
}

void StorySystem::SetPendingBattle(std::string storyId) {
  DataManager::GetPlayerData().SetStoryPendingBattle(std::move(storyId));
}

// GetPendingBattle reads the empty id as nullopt.
void StorySystem::ClearPendingBattle() { SetPendingBattle({}); }

}  // namespace sixfold
