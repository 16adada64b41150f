// Idle explorations and their daily tickets.
#pragma once
#include "engine/core/Flow.h"

namespace sixfold {

class IdleSystem {
 public:
  // Opens with the tutorial that explains idle explorations; until then nothing is given.
  static Task<> GrantDailyLoginReward();
};

}  // namespace sixfold
