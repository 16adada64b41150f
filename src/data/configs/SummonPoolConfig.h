#pragma once
#include "data/configs/Config.h"

namespace sixfold {

struct CharacterConfig;

struct SummonPoolConfig : Config {
  std::string poolId = "XXX";    // also the key of its random stream
  bool useChaosCrystal = false;  // a chaos pool; otherwise a human pool
  int costSingle = 100, costTen = 950;
  bool dailyFreeSummon = false;
  std::vector<ConfigRef<CharacterConfig>> humanPool;
  std::vector<ConfigRef<CharacterConfig>> chaosPool;  // without the featured one
  float chaosRate = 0.05f;
  int pityCount = 30;                      // pulls without a chaos character before one is guaranteed; 0: no pity
  ConfigRef<CharacterConfig> upCharacter;  // featured
  float upRate = 0.5f;                     // share of the featured one among chaos results
  int unlockClearedLevel = -1;             // highest cleared level needed; below 0: none
  int costTenFirst = 0;                    // price of the first ten-pull; 0: no discount
  int sortOrder = 0;
  bool requiresTimedActivation = false;
  bool directedEnabled = false;  // offers a ten-pull with a chosen chaos character
  int directedCostTen = 1200;
  SIXFOLD_CONFIG((poolId, PoolId), (useChaosCrystal, UseChaosCrystal), (costSingle, CostSingle), (costTen, CostTen),
                 (dailyFreeSummon, DailyFreeSummon), (humanPool, HumanPool), (chaosPool, ChaosPool),
                 (chaosRate, ChaosRate), (pityCount, PityCount), (upCharacter, UpCharacter), (upRate, UpRate),
                 (unlockClearedLevel, UnlockClearedLevel), (costTenFirst, CostTenFirst), (sortOrder, SortOrder),
                 (requiresTimedActivation, RequiresTimedActivation), (directedEnabled, DirectedEnabled),
                 (directedCostTen, DirectedCostTen))

  // A timed pool is open until `expiry` (Unix seconds), and closed while the network time is unknown.
  bool IsUnlocked(int highestClearedLevel, int64_t expiry, std::optional<int64_t> networkTime) const;
  std::vector<std::string> Problems() const;  // messages for the data check
};

}  // namespace sixfold
