#include "town/StorySystem.h"

namespace sixfold {

std::optional<std::string> StorySystem::GetPendingBattle() { return {}; }
std::vector<EnemySpawn> StorySystem::BuildPendingEnemies() { return {}; }
void StorySystem::SetPendingBattle(std::string) {}
void StorySystem::ClearPendingBattle() {}

}  // namespace sixfold
