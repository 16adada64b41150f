/*
 * Derives an activity's phase from day stamps and its entrance from the player's highest cleared
 * level.
 */
#include "slime/ActivitySystem.h"

#include "data/DataManager.h"
#include "data/NetworkTimeService.h"
#include "data/PlayerData.h"
#include "data/configs/ActivityConfig.h"

namespace sixfold {

bool ActivitySystem::IsLevelUnlocked(const ActivityConfig* config) {
  return config && DataManager::GetPlayerData().HighestClearedLevel() >= config->unlockClearedLevel;
}

// The end day itself no longer counts as active. With start 100, end 110 and 5 days to redeem,
// days 100 to 109 are Active, 110 to 114 Redeem, and from 115 on it is Closed. Without a start day
// it has already begun.
ActivityPhase ActivitySystem::GetPhase(const ActivityConfig* config, std::optional<int> dayStamp) {
  if (!config || !dayStamp) return ActivityPhase::NotStarted;
  if (const auto start = config->GetStartDayStamp(); start && *dayStamp < *start) return ActivityPhase::NotStarted;
  const int end = config->GetEndDayStamp();
  if (*dayStamp < end) return ActivityPhase::Active;
  return *dayStamp < AddSaturated(end, config->redeemDays) ? ActivityPhase::Redeem : ActivityPhase::Closed;
}

bool ActivitySystem::IsEntranceVisible(const ActivityConfig* config) {
  return IsLevelUnlocked(config) &&
         GetPhase(config, NetworkTimeService::TryGetSessionDayStamp()) != ActivityPhase::Closed;
}

// Waits for the session's time instead of taking what is known now. The required level is not
// checked here; IsLevelUnlocked tells that.
Task<std::optional<ActivityPhase>> ActivitySystem::TryEnterAsync(const ActivityConfig* config) {
  if (!config) co_return std::nullopt;
  const std::optional<int64_t> time = co_await NetworkTimeService::GetSessionUnixTimeAsync();
  if (!time) co_return std::nullopt;
  co_return GetPhase(config, NetworkTimeService::DayStampFromUnix(*time));
}

}  // namespace sixfold
