#pragma once
#include "data/configs/Config.h"

namespace sixfold {

// An activity for a limited time. Its dates are days of UTC+8, counted as network days are: day 0 is 1970-01-01.
struct ActivityConfig : Config {
  std::string activityId;
  std::string displayName;
  int unlockClearedLevel = 4;
  std::string startDateBeijing;
  std::string endDateBeijing = "2026-10-01";  // exclusive
  int redeemDays = 2;                         // days after the end in which points can still be spent
  std::string introVideoPath;
  std::string entranceIconPath;
  SIXFOLD_CONFIG((activityId, ActivityId), (displayName, DisplayName), (unlockClearedLevel, UnlockClearedLevel),
                 (startDateBeijing), (endDateBeijing), (redeemDays, RedeemDays), (introVideoPath, IntroVideoPath),
                 (entranceIconPath, EntranceIconPath))

  static constexpr int kNever = std::numeric_limits<int>::max();
  std::optional<int> GetStartDayStamp() const { return ParseDayStamp(startDateBeijing); }  // empty: it has begun
  std::string EndDateDisplay() const { return Trim(endDateBeijing).empty() ? "" : endDateBeijing; }
  int GetEndDayStamp() const { return ParseDayStamp(endDateBeijing).value_or(kNever); }

  static std::optional<int> ParseDayStamp(std::string_view dateBeijing);  // "2026-06-01", a time after it is ignored
  static std::string DayStampToDateString(int dayStamp);
};

}  // namespace sixfold
