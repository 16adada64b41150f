// Activities that run from one day to another.
#pragma once
#include <optional>

#include "data/Enums.h"
#include "engine/core/Flow.h"

namespace sixfold {

struct ActivityConfig;

class ActivitySystem {
 public:
  static constexpr const char* kSlimeAdventureId = "SlimeAdventure";

  static bool IsLevelUnlocked(const ActivityConfig* config);
  // NotStarted without a configuration or on an unknown day.
  static ActivityPhase GetPhase(const ActivityConfig* config, std::optional<int> dayStamp);
  // Also visible without network time, so that a press can tell the player why the activity does not open.
  static bool IsEntranceVisible(const ActivityConfig* config);
  static Task<std::optional<ActivityPhase>> TryEnterAsync(const ActivityConfig* config);  // none without network time
};

}  // namespace sixfold
