#include "challenges/ArenaSystem.h"

namespace sixfold {

FormationKey ArenaSystem::GetFormationKey(ArenaType type) {
  switch (type) {
    case ArenaType::Human:
      return FormationKey::ArenaHuman;
    case ArenaType::Monster:
      return FormationKey::ArenaMonster;
    case ArenaType::Chaos:
      return FormationKey::ArenaChaos;
    default:
      return FormationKey::Explore;
  }
}

std::optional<ArenaType> ArenaSystem::GetPendingType() { return {}; }
int ArenaSystem::GetPendingStage() { return -1; }
int ArenaSystem::GetPendingBossIndex() { return -1; }
std::vector<EnemySpawn> ArenaSystem::BuildPendingEnemies() { return {}; }
std::string ArenaSystem::GetEmpowerParam(int) { return "0%"; }
std::vector<LootEntry> ArenaSystem::SettleChallenge(bool) { return {}; }
bool ArenaSystem::IsPendingLordBattle() { return false; }
std::vector<EnemySpawn> ArenaSystem::BuildPendingLordEnemy() { return {}; }
std::vector<LootEntry> ArenaSystem::SettleLordChallenge(bool) { return {}; }
bool ArenaSystem::IsUnlocked() { return false; }
std::vector<std::string> ArenaSystem::GetUnlockedLords() { return {}; }

}  // namespace sixfold
