#include "challenges/DemonTrialSystem.h"

namespace sixfold {

bool DemonTrialSystem::HasPendingChallenge() { return false; }
std::vector<EnemySpawn> DemonTrialSystem::BuildPendingEnemy() { return {}; }
std::optional<ElementType> DemonTrialSystem::GetTodayElement() { return {}; }
const TrialGradeTier* DemonTrialSystem::SettleChallenge(int, ElementType) { return nullptr; }
void DemonTrialSystem::MarkReopenPanel() {}
bool DemonTrialSystem::IsUnlocked() { return false; }
bool DemonTrialSystem::HasFreeTicketAvailable() { return false; }
bool DemonTrialSystem::ConsumeReopenPanel() { return false; }

}  // namespace sixfold
