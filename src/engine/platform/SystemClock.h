// The only source of time. Tests replace it with a ManualClock.
#pragma once
#include <cstdint>

#include "engine/platform/Service.h"

namespace sixfold {

struct LocalTime {
  int year = 1970, month = 1, day = 1;
  int hour = 0, minute = 0, second = 0;
  int dayOfYear = 1;  // 1 to 366
};

class SystemClock : public Service<SystemClock> {
 public:
  static SystemClock& Real();
  // A clock that is moved by hand leaves other threads no time of their own, so a game that runs on one waits for them.
  static bool IsManual() { return &Current() != &Real(); }
  virtual ~SystemClock() = default;
  virtual double RealTime() = 0;     // monotonic seconds since the start, including sleep
  virtual int64_t UtcSeconds() = 0;  // since 1970, as the device's clock has it
  virtual LocalTime ToLocal(int64_t utcSeconds) = 0;
};

// A clock that moves only when a test advances it.
class ManualClock : public SystemClock {
 public:
  double RealTime() override { return realTime; }
  int64_t UtcSeconds() override { return startUtc + int64_t(realTime); }
  LocalTime ToLocal(int64_t utcSeconds) override;
  void Advance(double seconds) { realTime += seconds; }

  double realTime = 0;
  int64_t startUtc = 1700000000;
  int zoneSeconds = 8 * 3600;  // east of Greenwich
};

}  // namespace sixfold
