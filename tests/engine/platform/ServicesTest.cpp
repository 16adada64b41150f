/*
 * Tests the small services between the engine and the system: work posted to the main thread,
 * settings, calendar, clipboard, network and store. Where the real system would make results vary,
 * a StandIn replaces the service until the end of its scope. Settings and environment variables
 * are shared by the whole process, so the tests that change them also undo that.
 */
#include <SDL.h>
#include <gmock/gmock.h>

#include <thread>

#include "engine/core/Log.h"
#include "engine/platform/Calendar.h"
#include "engine/platform/Clipboard.h"
#include "engine/platform/Files.h"
#include "engine/platform/MainThread.h"
#include "engine/platform/Network.h"
#include "engine/platform/Settings.h"
#include "engine/platform/StoreSdk.h"
#include "engine/platform/TemporaryData.h"

namespace sixfold {
namespace {

using testing::ElementsAre;

TEST(MainThread, RunsWhatOtherThreadsPost) {
  std::vector<std::thread> threads;
  int sum = 0;  // safe: only the main thread adds
  for (int i = 0; i < 8; ++i)
    threads.emplace_back([&sum] {
      for (int n = 0; n < 1000; ++n) MainThread::Post([&sum] { ++sum; });
    });
  while (sum < 4000) MainThread::RunPosted();
  // Posts may still arrive while the loop above runs. After the joins none can, so one last run
  // takes what is left of the 8 * 1000.
  for (std::thread& thread : threads) thread.join();
  MainThread::RunPosted();
  EXPECT_EQ(sum, 8000);
}

TEST(MainThread, WorkPostedMeanwhileWaitsAndAnErrorStopsNothing) {
  Log::Clear();
  std::vector<int> ran;
  MainThread::Post([&] {
    ran.push_back(1);
    // Posted during a run, so it must wait for the next one; otherwise work that posts itself
    // again would never let a frame end.
    MainThread::Post([&] { ran.push_back(3); });
    throw std::runtime_error("broken");
  });
  MainThread::Post([&] { ran.push_back(2); });
  MainThread::RunPosted();
  EXPECT_THAT(ran, ElementsAre(1, 2));
  EXPECT_TRUE(Log::Has("broken", LogLevel::Error));
  MainThread::RunPosted();
  EXPECT_THAT(ran, ElementsAre(1, 2, 3));
}

TEST(Settings, LaterFilesReplaceSingleValues) {
  const TemporaryData data;
  Log::Clear();
  Settings::Reload();
  EXPECT_TRUE(Settings::Text("cloud.host").starts_with("https://"));
  EXPECT_EQ(Settings::Texts("time.hosts").size(), 3u);
  for (const char* secret : {"store.clientId", "store.clientToken"}) EXPECT_EQ(Settings::Text(secret), "");
  const std::string group = Settings::Text("contact.group");
  // Settings that are known but empty are read without a warning, unlike the unknown name further
  // down.
  EXPECT_EQ(Log::Entries().size(), 0u);

  Files::Replace(data.folder / "settings.json",
                 AsBytes(R"({"cloud": {"host": "https://a"}, "time": {"hosts": ["x"]}})"));
  Files::Replace(data.folder / "more.json", AsBytes(R"({"cloud": {"host": "https://b", "port": 1}})"));
  // The file named here is read after the one in the data folder and wins where both have a value.
  setenv("SIXFOLD_SETTINGS", (data.folder / "more.json").c_str(), 1);
  Settings::Reload();
  EXPECT_EQ(Settings::Text("cloud.host"), "https://b");
  EXPECT_EQ(Settings::Text("cloud.port"), "1");
  // A list is replaced whole, not merged with the three built-in hosts.
  EXPECT_THAT(Settings::Texts("time.hosts"), ElementsAre("x"));
  EXPECT_EQ(Settings::Text("contact.group"), group);

  // Cut off, so nothing of this file counts and the host falls back to that of settings.json.
  Files::Replace(data.folder / "more.json", AsBytes(R"({"cloud": {"host": "https://c"}, )"));
  Settings::Reload();
  EXPECT_EQ(Settings::Text("cloud.host"), "https://a");
  EXPECT_EQ(Log::ErrorCount(), 1);
  unsetenv("SIXFOLD_SETTINGS");

  Settings::Set("cloud.host", "https://test");
  EXPECT_EQ(Settings::Text("cloud.host"), "https://test");
  EXPECT_EQ(Settings::Text("no.such"), "");
  EXPECT_TRUE(Log::Has("no.such", LogLevel::Warning));
  std::filesystem::remove(data.folder / "settings.json");
  // Reads again with both files out of play, so that their values do not reach later tests.
  Settings::Reload();
}

TEST(Calendar, FollowsTheClock) {
  ManualClock clock;
  const StandIn<SystemClock> in(clock);
  // In UTC this is 15:59:59.
  clock.startUtc = 1735660799;  // the last second of 2024, a leap year, eight hours east
  LocalTime now = Calendar::Now();
  EXPECT_THAT((std::vector{now.year, now.month, now.day, now.hour, now.minute, now.second, now.dayOfYear}),
              ElementsAre(2024, 12, 31, 23, 59, 59, 366));
  // Half a second past midnight: fractions are cut off, and the day of the year counts from 1.
  clock.Advance(1.5);
  now = Calendar::Now();
  EXPECT_THAT((std::vector{now.year, now.month, now.day, now.second, now.dayOfYear}), ElementsAre(2025, 1, 1, 0, 1));
}

TEST(Calendar, TheDevicesClockKnowsItsZone) {
  SystemClock& clock = SystemClock::Real();
  const double before = clock.RealTime();
  EXPECT_GE(before, 0);
  EXPECT_GE(clock.RealTime(), before);
  EXPECT_LT(std::abs(clock.UtcSeconds() - std::time(nullptr)), 2);
  // In TZ the sign is reversed: -8 lies east. 57600 is 16:00 UTC, hence midnight of 2 January
  // there.
  setenv("TZ", "CST-8", 1);
  EXPECT_EQ(clock.ToLocal(57600).dayOfYear, 2);
  // Eight hours west, the epoch still falls on 31 December 1969.
  setenv("TZ", "PST8", 1);
  EXPECT_EQ(clock.ToLocal(0).year, 1969);
  unsetenv("TZ");
  // The system counts years from 1900 in an int, so adding 1900 here would overflow; the year
  // stops at INT32_MAX instead.
  EXPECT_EQ(clock.ToLocal(67768036191676799).year, INT32_MAX) << "the last moment that the system can express";
  // A moment that cannot be expressed gives the epoch's year.
  EXPECT_EQ(clock.ToLocal(INT64_MAX).year, 1970);
}

TEST(Clipboard, WorksWithAndWithoutAWindow) {
  Clipboard::SetText("没有窗口");
  EXPECT_EQ(Clipboard::Text(), "没有窗口");
  ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0) << SDL_GetError();
  Clipboard::SetText("存档ID：1234");
  EXPECT_EQ(Clipboard::Text(), "存档ID：1234");
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  // The text outlives the window system that it was given to.
  EXPECT_EQ(Clipboard::Text(), "存档ID：1234");
}

TEST(Network, ATestSaysHowTheDeviceIsConnected) {
  struct : Network {
    Reach Look() override { return Reach::Carrier; }
  } phone;
  const Reach own = Network::Reachability();
  {
    const StandIn<Network> in(phone);
    EXPECT_EQ(Network::Reachability(), Reach::Carrier);
  }
  EXPECT_EQ(Network::Reachability(), own);
}

TEST(StoreSdk, TheDesktopHasNoStoreAndTellsNothing) {
  Log::Clear();
  // Even with logging asked for, nothing may be written.
  StoreSdk::Current().Init({.clientId = "id", .clientToken = "token", .logging = true});
  StoreSdk::Current().CheckForcedUpdate();
  EXPECT_EQ(Log::Entries().size(), 0u);
}

}  // namespace
}  // namespace sixfold
