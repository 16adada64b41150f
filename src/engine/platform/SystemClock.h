// The one place where time comes from. A test puts a ManualClock there.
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
  virtual ~SystemClock() = default;
  virtual double RealTime() = 0;     // seconds since the start; goes on while the device sleeps, and nobody can set it
  virtual int64_t UtcSeconds() = 0;  // since 1970, as the device's clock has it
  virtual LocalTime ToLocal(int64_t utcSeconds) = 0;
};

// Stands still until it is told to go on.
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
