#pragma once
#include "data/configs/Config.h"

namespace sixfold {

struct CharacterConfig;

struct SummonPoolConfig : Config {
  std::string poolId = "XXX";    // also names its random stream
  bool useChaosCrystal = false;  // what it costs: a chaos pool instead of a human one
  int costSingle = 100, costTen = 950;
  bool dailyFreeSummon = false;
  std::vector<ConfigRef<CharacterConfig>> humanPool;
  std::vector<ConfigRef<CharacterConfig>> chaosPool;  // without the featured one
  float chaosRate = 0.05f;
  int pityCount = 30;                      // so many without a chaos character, and the next is one; 0: no pity
  ConfigRef<CharacterConfig> upCharacter;  // featured
  float upRate = 0.5f;                     // share of the featured one among chaos results
  int unlockClearedLevel = -1;             // highest cleared level needed; below 0: none
  int costTenFirst = 0;                    // of the player's first ten here; 0: no discount
  int sortOrder = 0;
  bool requiresTimedActivation = false;
  bool directedEnabled = false;  // ten with a chaos character of the player's choice
  int directedCostTen = 1200;
  SIXFOLD_CONFIG((poolId, PoolId), (useChaosCrystal, UseChaosCrystal), (costSingle, CostSingle), (costTen, CostTen),
                 (dailyFreeSummon, DailyFreeSummon), (humanPool, HumanPool), (chaosPool, ChaosPool),
                 (chaosRate, ChaosRate), (pityCount, PityCount), (upCharacter, UpCharacter), (upRate, UpRate),
                 (unlockClearedLevel, UnlockClearedLevel), (costTenFirst, CostTenFirst), (sortOrder, SortOrder),
                 (requiresTimedActivation, RequiresTimedActivation), (directedEnabled, DirectedEnabled),
                 (directedCostTen, DirectedCostTen))

  // For a player who has cleared that level. A timed pool is open up to its expiry (Unix seconds), and closed while
  // the network time is not known.
  bool IsUnlocked(int highestClearedLevel, int64_t expiry, std::optional<int64_t> networkTime) const;
  std::vector<std::string> Problems() const;  // what to tell whoever edits the record
};

}  // namespace sixfold
