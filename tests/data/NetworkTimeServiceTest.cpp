/*
 * Checks that the time service takes Unix time from the date in a server's answer, and how it
 * turns times into day numbers. The fixture puts its own clock and HTTP in place, so the tests
 * need neither network nor waiting. What the service remembers outlives a test, so the fixture
 * clears it before and after. The NetworkDay tests only call conversions and need no fixture.
 */
#include "data/NetworkTimeService.h"

#include <gmock/gmock.h>

#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/platform/Http.h"
#include "engine/platform/Settings.h"
#include "engine/platform/SystemClock.h"

namespace sixfold {
namespace {

using testing::ElementsAre;
using testing::Field;
using testing::HasSubstr;
using testing::IsEmpty;

// Servers that answer at once, each with its own date.
class Servers : public Http {
 public:
  void Start(HttpRequest request, Done done) override {
    asked.push_back(request.url);
    HttpResponse response = refusal;
    // Even a refusal with status 503 carries a date, and the service has to use it.
    if (dates.contains(request.url)) response = {503, {{"date", dates[request.url]}}, "", "busy"};
    done(response);
  }
  void Abort() override {}
  std::map<std::string, std::string> dates;
  HttpResponse refusal{.error = "no connection"};  // of those without a date
  std::vector<std::string> asked;
};

struct NetworkTime : testing::Test {
  NetworkTime() {
    NetworkTimeService::Forget();
    Settings::Set("time.hosts", std::vector<std::string>{"a", "b", "c"});
  }
  ~NetworkTime() override {
    NetworkTimeService::Forget();
    // Drops the hosts set above, so that later tests read the stored settings.
    Settings::Reload();
  }
  std::optional<int64_t> Get() {
    const auto task = NetworkTimeService::GetUnixTimeAsync();
    // The limit of ten frames keeps a task that never finishes from hanging the test.
    for (int frame = 0; frame < 10 && !task.Done(); ++frame) world->Step();
    return task.Result();
  }
  std::optional<World> world{std::in_place};
  ManualClock clock;
  StandIn<SystemClock> clockIn{clock};
  Servers servers;
  StandIn<Http> httpIn{servers};
};

TEST_F(NetworkTime, AsksOneHostAfterTheOtherAndRemembersForAMinute) {
  EXPECT_EQ(Get(), std::nullopt);
  EXPECT_EQ(NetworkTimeService::TryGetSessionDayStamp(), std::nullopt);
  servers.asked.clear();

  // Host c would give time 0, so the result also shows that the search ends at b.
  servers.dates = {{"b", "Tue, 14 Nov 2023 22:13:20 GMT"}, {"c", "Thu, 01 Jan 1970 00:00:00 GMT"}};
  EXPECT_EQ(Get(), 1700000000);
  EXPECT_THAT(servers.asked, ElementsAre("a", "b"));
  clock.Advance(10.9);
  EXPECT_EQ(Get(), 1700000010);
  EXPECT_EQ(servers.asked.size(), 2u);
  // 61.9 seconds after the answer the minute is over: a and b are asked again, and b's unchanged
  // date sets the time back.
  clock.Advance(51);
  EXPECT_EQ(Get(), 1700000000);
  EXPECT_EQ(servers.asked.size(), 4u);

  // 1700000000 + 172800 falls on day 19678, two after 19676.
  clock.Advance(86400 * 2);
  servers.dates.clear();
  EXPECT_EQ(Get(), std::nullopt);
  EXPECT_EQ(NetworkTimeService::TryGetSessionDayStamp(), 19678) << "hours later it counts on without a request";
  servers.asked.clear();
  EXPECT_EQ(NetworkTimeService::DayStampFromUnix(*NetworkTimeService::GetSessionUnixTimeAsync().Result()), 19678);
  EXPECT_THAT(servers.asked, IsEmpty());
}

TEST_F(NetworkTime, TheLogTellsTheFirstFailuresReasonOncePerStart) {
  for (const auto& [first, reason] : {std::pair(HttpResponse{.error = "certificate is not yet valid"}, "not yet valid"),
                                      {HttpResponse{200, {{"Date", "today"}}}, "没有有效的日期"}}) {
    world.emplace();
    Log::Clear();
    servers.refusal = first;
    EXPECT_FALSE(Get());
    // The second failure has another reason, which must not add an entry.
    servers.refusal.error = "no connection";
    EXPECT_FALSE(Get());
    EXPECT_THAT(Log::Entries(), ElementsAre(Field(&LogEntry::text, HasSubstr(reason))));
  }
}

TEST(NetworkDay, BeginsAtFourInTheAfternoonUtc) {
  for (const auto& [time, day] : {std::pair(0, 0), {57599, 0}, {57600, 1}, {1700000000, 19676}})
    EXPECT_EQ(NetworkTimeService::DayStampFromUnix(time), day);
}

// A missing zone counts as UTC. "ovD" would be found in month names joined to one text, and 257
// cut to eight bits would be day 1.
TEST(NetworkDay, ReadsOnlyWholeDates) {
  EXPECT_EQ(NetworkTimeService::ParseDate("Wed, 15 Nov 2023 06:13:20 +0800"), 1700000000);
  EXPECT_EQ(NetworkTimeService::ParseDate("Tue, 14 Nov 2023 22:13:20"), 1700000000);
  for (const char* text :
       {"", "yesterday", "Tue, 31 Nov 2023 22:13:20 GMT", "Tue, 14 ovD 2023 22:13:20 GMT", "Tue, 14 Nov 2023 22:13 GMT",
        "Tue, 14 Nov 2023 24:13:20 GMT", "Tue, 14 Nov 99999999999 22:13:20 GMT", "Tue, 14 Nov 2023 22:13:20 XYZ",
        "Tue, -4 Nov 2023 22:13:20 GMT", "Sat, 257 Dec 2026 21:45:00 GMT"})
    EXPECT_EQ(NetworkTimeService::ParseDate(text), std::nullopt) << text;
}

}  // namespace
}  // namespace sixfold
