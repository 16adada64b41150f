#include "challenges/DemonTrialSystem.h"

namespace sixfold {

bool DemonTrialSystem::HasPendingChallenge() { return false; }
std::vector<EnemySpawn> DemonTrialSystem::BuildPendingEnemy() { return {}; }
std::optional<ElementType> DemonTrialSystem::GetTodayElement() { return {}; }
const TrialGradeTier* DemonTrialSystem::SettleChallenge(int, ElementType) { return nullptr; }
void DemonTrialSystem::MarkReopenPanel() {}

}  // namespace sixfold
