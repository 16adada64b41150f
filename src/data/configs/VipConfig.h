/*
 * Keeps a list of tiers and finds one by level, either the exact one or the highest that isn't
 * above it. Both lookups only supply a test; one shared scan applies it and copies the winner out.
 */
#pragma once
#include "data/configs/Config.h"

namespace sixfold {

struct VipTier {
  int level = 0;
  std::string tierName;
  int dailyChaosCrystal = 0, dailyChaosEssence = 0;
  SIXFOLD_RECORD(level, tierName, dailyChaosCrystal, dailyChaosEssence)
};

struct VipConfig : Config {
  std::vector<VipTier> tiers;
  SIXFOLD_CONFIG((tiers, Tiers))

  // Returns false and an empty tier if the level has none.
  bool TryGetTier(int level, VipTier& tier) const {
    // `!best` lets the first of several tiers with the same level win.
    return Take(tier, [&](const VipTier& other, const VipTier* best) { return other.level == level && !best; });
  }
  bool TryGetTierAtOrBelow(int level, VipTier& tier) const {
    return Take(tier, [&](const VipTier& other, const VipTier* best) {
      // With tiers 1, 3 and 5, level 4 gives tier 3 and level 0 gives none. The list needs no
      // order.
      return other.level <= level && (!best || other.level > best->level);
    });
  }

 private:
  template <class Better>
  bool Take(VipTier& tier, Better better) const {
    const VipTier* best = nullptr;
    for (const VipTier& other : tiers)
      if (better(other, best)) best = &other;
    tier = best ? *best : VipTier();
    return best != nullptr;
  }
};

}  // namespace sixfold
