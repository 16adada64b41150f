/*
 * Implements the device's clock on the system calls and the conversion for the manual one. Both
 * turn a std::tm into a LocalTime through FromParts(), and give the default, 1 January 1970, when
 * the conversion fails.
 */
#include "engine/platform/SystemClock.h"

#include <ctime>

#include "engine/core/Numbers.h"

namespace sixfold {
namespace {

// std::tm counts years from 1900 and months and days of the year from 0: 124, 0 and 0 become 2024,
// 1 and 1.
LocalTime FromParts(const std::tm& parts) {
  const int year = AddSaturated(parts.tm_year, 1900);
  return {year, parts.tm_mon + 1, parts.tm_mday, parts.tm_hour, parts.tm_min, parts.tm_sec, parts.tm_yday + 1};
}

class DeviceClock : public SystemClock {
 public:
  double RealTime() override { return Awake() - start_; }
  int64_t UtcSeconds() override { return std::time(nullptr); }
  LocalTime ToLocal(int64_t utcSeconds) override {
    const std::time_t time = utcSeconds;
    std::tm parts{};
    tzset();  // the player may have travelled
    return localtime_r(&time, &parts) ? FromParts(parts) : LocalTime{};
  }

 private:
  static double Awake() {
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
  }
  const double start_ = Awake();
};

}  // namespace

SystemClock& SystemClock::Real() {
  static DeviceClock clock;
  return clock;
}

LocalTime ManualClock::ToLocal(int64_t utcSeconds) {
  // Shifting the time first lets the UTC conversion yield local time: 0 with a zone of 8 hours
  // gives 08:00.
  const std::time_t time = utcSeconds + zoneSeconds;
  std::tm parts{};
  return gmtime_r(&time, &parts) ? FromParts(parts) : LocalTime{};
}

}  // namespace sixfold
