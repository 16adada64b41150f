// Trinkets: made of boss cores, worn one at a time.
#pragma once
#include <string>

#include "data/Enums.h"

namespace sixfold {

struct TrinketConfig;

class TrinketSystem {
 public:
  static std::string GetCoreName(CoreType type);
  static bool IsStoryUnlocked(const TrinketConfig& config);
  static float GetEffectValue(const TrinketConfig* config, int rank);
  static bool GetLuckRange(const TrinketConfig* config, int rank, int& min, int& max);
  static int RollCoreDropCount();  // boss cores of a level clear: 3 to 5
};

}  // namespace sixfold
