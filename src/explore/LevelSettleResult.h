#pragma once
#include "data/LootEntry.h"
#include "data/PlayerLevelUpResult.h"
#include "data/saves/ItemStack.h"

namespace sixfold {

// The rewards of a finished level, for the result screens. They have already been granted.
struct LevelSettleResult {
  bool Success = false;
  std::string LevelId;
  bool HideStars = false;
  int TotalStarMask = 0;
  int NewlyStarMask = 0;  // earned for the first time
  PlayerLevelUpResult PlayerResult;
  int RewardGold = 0;
  std::vector<ItemStack> RewardItems;
  CoreType RewardCoreType = CoreType::CrimsonEye;
  int RewardCoreCount = 0;
  int RewardCrystal = 0;       // for the first clear
  int RewardChaosCrystal = 0;  // for new stars
  bool IsSweep = false;
  std::vector<std::string> RewardSoulGemUids;
  std::vector<LootEntry> AdditionalRewardEntries;  // shown after the others
};

}  // namespace sixfold
