// Sets up an ordinary fight without walking a map. GameManager::SwitchScene("Battle") then begins it.
#pragma once
#include "data/DataManager.h"
#include "explore/ExploreData.h"

namespace sixfold {

// The party enters the level, and its first step meets these enemies.
inline bool StepOntoEnemies(const std::vector<EnemySpawn>& enemies, ExploreTileType type = ExploreTileType::Enemy,
                            const std::string& levelId = "1") {
  ExploreData& explore = DataManager::GetExploreData();
  explore.LoadLevel(levelId);
  const GridPos at = explore.GetPlayerPos();
  explore.GetMap().SetTile(at.x, at.y + 1, ExploreTileData::CreateEnemyTile(type, enemies));
  ExploreStepResult step;
  return explore.TryStep(0, step);
}

}  // namespace sixfold
