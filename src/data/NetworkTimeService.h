// Time that the player cannot set, for the daily limits: from the "Date" header of public web servers.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Flow.h"

namespace sixfold {

class NetworkTimeService {
 public:
  // Asks the hosts of the setting "time.hosts" unless the last answer is less than a minute old. None: no host
  // answered.
  static Task<std::optional<int64_t>> GetUnixTimeAsync();
  // Without a request: what was fetched in this run, and the time since. None before the first answer.
  static std::optional<int64_t> TryGetSessionUnixTime();
  static std::optional<int> TryGetSessionDayStamp();

  static int DayStampFromUnix(int64_t unixSeconds);  // whole days since 1970 in UTC+8
  static Task<std::optional<int64_t>> FetchDateHeaderAsync(std::string url);
  static std::optional<int64_t> ParseDate(std::string_view header);  // "Tue, 14 Nov 2023 22:13:20 GMT"
  static void Forget();                                              // as at the start of the program
};

}  // namespace sixfold
