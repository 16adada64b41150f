// Dates of the device: the player can change them. Time that nobody can set comes from the network.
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
