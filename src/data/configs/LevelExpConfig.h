#pragma once
#include "data/configs/Config.h"

namespace sixfold {

// How much experience each character level takes.
struct LevelExpConfig : Config {
  int maxLevel = 100;
  int baseExp = 100;  // from level 1 to 2
  int growthPerLevel = 50;
  std::vector<int> overrides;  // entry 0 is level 1; 0 keeps the formula
  SIXFOLD_CONFIG((maxLevel, MaxLevel), (baseExp), (growthPerLevel), (overrides))

  static constexpr int kUnreachable = std::numeric_limits<int>::max();
  int GetExpToNext(int level) const {
    if (level <= 0 || level >= maxLevel) return kUnreachable;
    const size_t place = size_t(level) - 1;
    if (place < overrides.size() && overrides[place] > 0) return overrides[place];
    return Saturate(baseExp + int64_t(level - 1) * growthPerLevel);
  }
};

}  // namespace sixfold
