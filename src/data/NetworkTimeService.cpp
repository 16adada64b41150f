/*
 * Gets the time from the Date header of web servers and carries it forward with the local running
 * clock. A successful fetch stores the server's time together with the clock's reading, and later
 * queries add the difference. The asynchronous getters try this stored answer first and go through
 * the configured hosts only when it is missing, unusable or, for GetUnixTimeAsync, too old.
 */
#include "data/NetworkTimeService.h"

#include <chrono>

#include "engine/core/Log.h"
#include "engine/core/PerRun.h"
#include "engine/core/Text.h"
#include "engine/platform/Http.h"
#include "engine/platform/Settings.h"
#include "engine/platform/SystemClock.h"

namespace sixfold {
namespace {

constexpr double kFreshSeconds = 60;

struct Answer {
  int64_t unixSeconds;
  double realTime;  // when it came
};
std::optional<Answer>& Last() {
  static PerRun<std::optional<Answer>> last;
  return *last;
}

double Now() { return SystemClock::Current().RealTime(); }

std::vector<std::string_view> Words(std::string_view text) {
  std::vector<std::string_view> words;
  // Spaces and commas both separate, so "Tue, 14" gives "Tue" and "14" with no empty word between.
  for (size_t at = text.find_first_not_of(" ,"); at != text.npos; at = text.find_first_not_of(" ,", at)) {
    const size_t end = std::min(text.find_first_of(" ,", at), text.size());
    words.push_back(text.substr(at, end - at));
    at = end;
  }
  return words;
}

// "GMT", "+0800" or nothing, as seconds east of Greenwich.
std::optional<int> ParseZone(std::string_view zone) {
  if (zone.empty() || zone == "GMT" || zone == "UTC" || zone == "Z") return 0;
  const std::optional<int> number = ParseInt(zone.substr(1));
  // The sign test on the number rejects zones such as "+-800", which have the right length and
  // parse as -800.
  if (zone.size() != 5 || (zone[0] != '+' && zone[0] != '-') || !number || *number < 0) return std::nullopt;
  // "+0530" is 530: 5 hours and 30 minutes, or 19800 seconds.
  const int seconds = (*number / 100 * 60 + *number % 100) * 60;
  return zone[0] == '-' ? -seconds : seconds;
}

}  // namespace

std::optional<int64_t> NetworkTimeService::ParseDate(std::string_view header) {
  const std::vector<std::string_view> words = Words(header);
  if (words.size() < 5 || words.size() > 6) return std::nullopt;
  constexpr std::string_view kMonths = "JanFebMarAprMayJunJulAugSepOctNovDec";
  // Only a match at a multiple of three is a month. "anF" is found at 1 and rejected below, while
  // "Nov" is found at 30 and gives month 11.
  const size_t month = words[2].size() == 3 ? kMonths.find(words[2]) : kMonths.npos;
  const std::vector<std::string> clock = Split(words[4], ':');
  const auto day = ParseInt(words[1]), year = ParseInt(words[3]);
  if (!day || *day < 1 || *day > 31 || !year || *year < 1970 || *year > 9999 || month == kMonths.npos ||
      month % 3 != 0 || clock.size() != 3)
    return std::nullopt;
  const auto hour = ParseInt(clock[0]), minute = ParseInt(clock[1]), second = ParseInt(clock[2]);
  const std::optional<int> zone = ParseZone(words.size() == 6 ? words[5] : "");
  const std::chrono::year_month_day date(std::chrono::year(*year), std::chrono::month(unsigned(month / 3 + 1)),
                                         std::chrono::day(unsigned(*day)));
  // ok() rejects days that the month lacks, such as 30 February.
  if (!date.ok() || !hour || !minute || !second || !zone) return std::nullopt;
  // Second 60 is allowed for leap seconds.
  if (*hour < 0 || *hour > 23 || *minute < 0 || *minute > 59 || *second < 0 || *second > 60) return std::nullopt;
  const int64_t days = std::chrono::sys_days(date).time_since_epoch().count();
  // The zone is subtracted because local time east of Greenwich is ahead of UTC. The header's
  // example is day 19675 plus 80000 seconds, which makes 1700000000.
  return days * 86400 + *hour * 3600 + *minute * 60 + *second - *zone;
}

Task<std::optional<int64_t>> NetworkTimeService::FetchDateHeaderAsync(std::string url) {
  HttpRequest request;
  request.method = HttpMethod::Head;
  request.url = std::move(url);
  request.seconds = request.connectSeconds = 5;
  const HttpResponse response = co_await Http::Send(std::move(request));
  const std::optional<int64_t> time = ParseDate(response.Header("Date"));
  static PerRun<bool> logged;
  // The flag is set only on a failure, since the exchange is not reached when there is a time.
  if (!time && !std::exchange(*logged, true))
    Log::Warning("无法取得网络时间: " + (response.Succeeded() ? "答复中没有有效的日期" : response.error));
  co_return time;
}

Task<std::optional<int64_t>> NetworkTimeService::GetUnixTimeAsync() {
  // If the clock has gone backwards, the difference is negative and passes this test, but
  // TryGetSessionUnixTime then returns nothing and the hosts are asked.
  if (Last() && Now() - Last()->realTime < kFreshSeconds)
    if (const auto known = TryGetSessionUnixTime()) co_return known;
  // One host at a time, in the order of the setting; the first valid date ends the search.
  for (const std::string& host : Settings::Texts("time.hosts")) {
    const std::optional<int64_t> time = co_await FetchDateHeaderAsync(host);
    if (!time) continue;
    // The clock is read after the wait, so the request's duration is not added to the server's
    // time.
    Last() = Answer{*time, Now()};
    co_return time;
  }
  co_return std::nullopt;
}

Task<std::optional<int64_t>> NetworkTimeService::GetSessionUnixTimeAsync() {
  if (const auto known = TryGetSessionUnixTime()) co_return known;
  co_return co_await GetUnixTimeAsync();
}

std::optional<int64_t> NetworkTimeService::TryGetSessionUnixTime() {
  if (!Last()) return std::nullopt;
  const double elapsed = Now() - Last()->realTime;
  if (elapsed < 0) return std::nullopt;
  return Last()->unixSeconds + int64_t(elapsed);
}

std::optional<int> NetworkTimeService::TryGetSessionDayStamp() {
  const std::optional<int64_t> time = TryGetSessionUnixTime();
  return time ? std::optional(DayStampFromUnix(*time)) : std::nullopt;
}

// 28800 seconds are the 8 hours of UTC+8, so the day changes at 16:00 UTC.
int NetworkTimeService::DayStampFromUnix(int64_t unixSeconds) { return int((unixSeconds + 28800) / 86400); }

void NetworkTimeService::Forget() { Last().reset(); }

}  // namespace sixfold
