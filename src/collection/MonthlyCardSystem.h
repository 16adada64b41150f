// Monthly cards and what they give each day.
#pragma once
#include "engine/core/Flow.h"

namespace sixfold {

class MonthlyCardSystem {
 public:
  static Task<> TryClaimDaily();
};

}  // namespace sixfold
