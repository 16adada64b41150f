// The story's battle. The player's record holds which one is pending; the callers ask for the save.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "data/configs/ExploreMapData.h"

namespace sixfold {

class StorySystem {
 public:
  static constexpr const char* kStory20Battle = "Story20";
  // Among the completed guides: this story has been told.
  static constexpr const char *kStory8Mark = "Story8Cutscene", *kStory20Mark = "Story20Cutscene";

  static std::optional<std::string> GetPendingBattle();  // its id
  static std::vector<EnemySpawn> BuildPendingEnemies();
  static void SetPendingBattle(std::string storyId);
  static void ClearPendingBattle();
};

}  // namespace sixfold
