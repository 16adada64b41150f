// Network time for a test, from a fake server that answers at once. Without a TestTime there is none.
//
//   TestTime time;       // declare it after the TestGame
//   time.AddDays(1);     // the same hour tomorrow
//   time.Sleep(9);       // the device slept for nine hours, and the game with it
//   time.SetOnline(false);
#pragma once
#include <ctime>

#include "data/NetworkTimeService.h"
#include "engine/platform/Http.h"
#include "engine/platform/Settings.h"
#include "engine/platform/SystemClock.h"

class TestTime : private sixfold::Http {
 public:
  static constexpr int64_t kNoon = 1700020800;  // Wednesday, 15 November 2023, 12:00 in UTC+8

  explicit TestTime(int64_t unixSeconds = kNoon) {
    sixfold::Settings::Set("time.hosts", std::vector<std::string>{"time.test"});
    Set(unixSeconds);
  }
  ~TestTime() override { sixfold::NetworkTimeService::Forget(); }

  // Each makes the game forget the time that it knows, so that its next request reaches this server.
  void Set(int64_t unixSeconds) {
    now = unixSeconds;
    sixfold::NetworkTimeService::Forget();
  }
  void AddDays(int days) { Set(now + int64_t(days) * 86400); }
  void SetOnline(bool isOnline) {
    online = isOnline;
    sixfold::NetworkTimeService::Forget();
  }
  int64_t Now() const { return now; }
  // The game goes on counting from the time that it knows.
  void Sleep(int hours) {
    now += hours * 3600;
    static_cast<sixfold::ManualClock&>(sixfold::SystemClock::Current()).Advance(hours * 3600);
  }

  // A slow network: requests wait until SendHeldAnswers.
  void HoldAnswers() {
    holds = true;
    sixfold::NetworkTimeService::Forget();
  }
  void SendHeldAnswers() {
    holds = false;
    for (const Done& done : std::exchange(held, {})) Start({}, done);
  }

 private:
  void Start(sixfold::HttpRequest, Done done) override {
    if (holds) return held.push_back(std::move(done));
    if (!online) return done({});
    const time_t seconds = now;
    std::tm utc;
    char date[40];
    std::strftime(date, sizeof date, "%a, %d %b %Y %H:%M:%S GMT", gmtime_r(&seconds, &utc));
    done({200, {{"date", date}}});
  }
  void Abort() override { held.clear(); }

  int64_t now = 0;
  bool online = true, holds = false;
  std::vector<Done> held;
  sixfold::StandIn<sixfold::Http> standIn{*this};
};
