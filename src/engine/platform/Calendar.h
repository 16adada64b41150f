// The device's date, which the player can change. For a trusted time use NetworkTimeService.
#pragma once
#include "engine/platform/SystemClock.h"

namespace sixfold {

class Calendar {
 public:
  static int64_t UtcSeconds() { return SystemClock::Current().UtcSeconds(); }
  static LocalTime ToLocal(int64_t utcSeconds) { return SystemClock::Current().ToLocal(utcSeconds); }
  static LocalTime Now() { return ToLocal(UtcSeconds()); }
};

}  // namespace sixfold
