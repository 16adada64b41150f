// Activities that run from one day to another.
#pragma once
#include <optional>

#include "data/Enums.h"
#include "engine/core/Flow.h"

namespace sixfold {

struct ActivityConfig;

class ActivitySystem {
 public:
  static bool IsEntranceVisible(const ActivityConfig& config);
  static ActivityPhase GetPhase(const ActivityConfig& config,
                                std::optional<int> dayStamp);  // NotStarted on an unknown day
  static Task<std::optional<ActivityPhase>> TryEnterAsync(const ActivityConfig* config);  // none without network time
};

}  // namespace sixfold
