// The VIP level and its daily reward. MonthlyCardSystem pays it, together with the cards' rewards.
#pragma once
#include <cstdint>
#include <string>

#include "engine/core/Flow.h"

namespace sixfold {

class PlayerData;

class VipSystem {
 public:
  static bool IsValidLevel(uint8_t level);  // a tier has exactly this level
  static std::string GetVipName(int level);

  // The reward of the highest tier at or below the level. False, with both amounts 0, when there is none.
  static bool TryGetReward(int level, int& chaosCrystal, int& chaosEssence);
  static bool CanClaim(const PlayerData& player, int today);
  // Records the claim and returns the amounts for the caller to pay. After a rise on a day already claimed, they are
  // the difference between the two tiers.
  static bool TryConsumeDailyReward(PlayerData& player, int today, int& chaosCrystal, int& chaosEssence);

  // Raises the level (it never falls), then grants that day's rewards.
  static Task<> RedeemActivate(uint8_t level, int64_t nowUnix);
  static std::string Activate(uint8_t level);  // only raises the level, and returns the announcement
};

}  // namespace sixfold
