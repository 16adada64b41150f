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
  // Queries the hosts in the setting "time.hosts", unless the last answer is less than a minute old. Empty if no host
  // answered. The log tells the first failure's reason, once per start.
  static Task<std::optional<int64_t>> GetUnixTimeAsync();
  // At once if the time is known, else as above. For whatever must not wait for the network without need.
  static Task<std::optional<int64_t>> GetSessionUnixTimeAsync();
  // The last fetched time plus the time elapsed since, without a request. Empty before the first answer.
  static std::optional<int64_t> TryGetSessionUnixTime();
  static std::optional<int> TryGetSessionDayStamp();

  static int DayStampFromUnix(int64_t unixSeconds);  // whole days since 1970 in UTC+8
  static Task<std::optional<int64_t>> FetchDateHeaderAsync(std::string url);
  static std::optional<int64_t> ParseDate(std::string_view header);  // "Tue, 14 Nov 2023 22:13:20 GMT"
  static void Forget();                                              // resets the cached time; for tests
};

}  // namespace sixfold
