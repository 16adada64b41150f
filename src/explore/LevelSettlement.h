// What a cleared level is worth: stars, their first rewards, cores and gold.
#pragma once
#include "explore/LevelSettleResult.h"

namespace sixfold {

struct LevelConfig;

class LevelSettlement {
 public:
  // Call when the boss of the current level is beaten. Grants the rewards, and returns them together with those
  // collected during the run.
  static LevelSettleResult SettleClear(bool noMemberDied);

  static int ScaledDropGold(int enemyLevel, int dropGold);  // of one enemy
  static void GrantBossCores(const LevelConfig* config, LevelSettleResult& result);
};

}  // namespace sixfold
