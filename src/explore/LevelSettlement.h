// What a cleared level is worth: stars, their first rewards, cores and gold.
#pragma once
#include "explore/LevelSettleResult.h"

namespace sixfold {

struct LevelConfig;

class LevelSettlement {
 public:
  // The boss of the current run's level has fallen. Grants everything and reports it, with what the run brought before.
  static LevelSettleResult SettleClear(bool noMemberDied);

  static int ScaledDropGold(int enemyLevel, int dropGold);  // of one enemy
  static void GrantBossCores(const LevelConfig* config, LevelSettleResult& result);
};

}  // namespace sixfold
