#include "explore/IdleSystem.h"

#include "engine/core/World.h"

namespace sixfold {

Task<> IdleSystem::GrantDailyLoginReward() { co_return; }

}  // namespace sixfold
