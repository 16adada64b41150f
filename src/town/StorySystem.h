// Battles that belong to the story.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "data/configs/ExploreMapData.h"

namespace sixfold {

class StorySystem {
 public:
  static std::optional<std::string> GetPendingBattle();  // its id; none without one
  static std::vector<EnemySpawn> BuildPendingEnemies();
  static void SetPendingBattle(std::string storyId);
  static void ClearPendingBattle();
};

}  // namespace sixfold
