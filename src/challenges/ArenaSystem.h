// The arenas, the tower and the monster lords.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "data/LootEntry.h"
#include "data/configs/ExploreMapData.h"

namespace sixfold {

class ArenaSystem {
 public:
  static FormationKey GetFormationKey(ArenaType type);  // the tower is climbed with the exploration's team
  static bool IsUnlocked();
  static std::vector<std::string> GetUnlockedLords();  // their characters

  // --- The stage that waits to be fought
  static std::optional<ArenaType> GetPendingType();
  static int GetPendingStage();      // -1: none
  static int GetPendingBossIndex();  // among its enemies; -1: none is a boss
  static std::vector<EnemySpawn> BuildPendingEnemies();
  static std::string GetEmpowerParam(int stage);  // of the buff that its enemies get
  static std::vector<LootEntry> SettleChallenge(bool win);

  // --- The lord that waits to be fought
  static bool IsPendingLordBattle();
  static std::vector<EnemySpawn> BuildPendingLordEnemy();  // and its minions
  static std::vector<LootEntry> SettleLordChallenge(bool win);
};

}  // namespace sixfold
