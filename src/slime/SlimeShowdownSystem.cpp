#include "slime/SlimeShowdownSystem.h"

#include "engine/core/World.h"

namespace sixfold {

bool SlimeShowdownSystem::HasPendingChallenge() { return false; }
void SlimeShowdownSystem::PromoteBoss(Character*) {}
void SlimeShowdownSystem::GrowBossPerRound(Character*) {}
Task<> SlimeShowdownSystem::SettleChallenge(int) { co_return; }
bool SlimeShowdownSystem::ConsumeReopenPanel() { return false; }

}  // namespace sixfold
