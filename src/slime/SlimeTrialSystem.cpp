#include "slime/SlimeTrialSystem.h"

#include "engine/core/World.h"

namespace sixfold {

bool SlimeTrialSystem::HasPendingChallenge() { return false; }
void SlimeTrialSystem::PromoteBoss(Character*) {}
Task<> SlimeTrialSystem::SettleChallenge(bool) { co_return; }
std::optional<AttributeKey> SlimeTrialSystem::ConsumeReopenPanel() { return {}; }

}  // namespace sixfold
