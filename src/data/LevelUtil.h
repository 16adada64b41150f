// Level ids. Day levels are numbers, their night variants end with "N"; a few others have names.
#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace sixfold {

struct LevelConfig;

class LevelUtil {
 public:
  static bool IsNightId(std::string_view levelId) { return levelId.ends_with('N'); }
  static std::string_view DayIdOf(std::string_view levelId);
  static std::string NightIdOf(std::string_view levelId);
  static std::optional<int> TryGetLevelNumber(std::string_view levelId);  // a night level has its day level's number
  // A night level falls back to its day level's record.
  static const LevelConfig* ResolveLevelConfig(std::string_view levelId);
};

}  // namespace sixfold
