#include "slime/ActivitySystem.h"

#include "data/configs/ActivityConfig.h"

namespace sixfold {

bool ActivitySystem::IsEntranceVisible(const ActivityConfig&) { return false; }
ActivityPhase ActivitySystem::GetPhase(const ActivityConfig&, std::optional<int>) { return ActivityPhase::NotStarted; }
Task<std::optional<ActivityPhase>> ActivitySystem::TryEnterAsync(const ActivityConfig*) {
  co_return ActivityPhase::NotStarted;
}

}  // namespace sixfold
