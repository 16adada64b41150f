/*
 * Converts between day and night level ids, and finds a level's number and configuration through
 * the day id.
 */
#include "data/LevelUtil.h"

#include "data/ConfigManager.h"
#include "engine/core/Text.h"

namespace sixfold {

// The result is a view into the caller's text and must not outlive it.
std::string_view LevelUtil::DayIdOf(std::string_view levelId) {
  return IsNightId(levelId) ? levelId.substr(0, levelId.size() - 1) : levelId;
}

std::string LevelUtil::NightIdOf(std::string_view levelId) {
  return std::string(levelId) + (IsNightId(levelId) ? "" : "N");
}

std::optional<int> LevelUtil::TryGetLevelNumber(std::string_view levelId) { return ParseInt(DayIdOf(levelId)); }

const LevelConfig* LevelUtil::ResolveLevelConfig(std::string_view levelId) {
  const LevelConfig* config = ConfigManager::GetLevelConfig(levelId);
  // For "12N" this tries "12"; the result may still be null.
  return config ? config : ConfigManager::GetLevelConfig(DayIdOf(levelId));
}

}  // namespace sixfold
