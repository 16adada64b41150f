// Time that the player cannot set, for the daily limits: from the "Date" header of public web servers.
#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "engine/core/Flow.h"

namespace sixfold {

class NetworkTimeService {
 public:
  // Asks the hosts of the setting "time.hosts" unless the last answer is less than a minute old. None: no host answered.
  static Task<std::optional<int64_t>> GetUnixTimeAsync();
  // Without a request: what was fetched in this run, and the time since. None before the first answer.
  static std::optional<int64_t> TryGetSessionUnixTime();
  static std::optional<int> TryGetSessionDayStamp();

  // Whole days since 1970 in UTC+8.
  static int DayStampFromUnix(int64_t unixSeconds);
  static Task<std::optional<int64_t>> FetchDateHeaderAsync(std::string url);
  static void Forget();  // as at the start of the program

 private:
  static std::optional<int64_t> Advanced(double maxAge);
};

}  // namespace sixfold
