#pragma once
#include "data/Enums.h"
#include "data/configs/Config.h"

namespace sixfold {

struct ArenaStage {
  std::vector<std::string> enemyIds;  // in slot order
  int bossIndex = -1;                 // the enemy promoted to boss, -1 for none
  int displayIndex = -1;              // the enemy shown for the stage, -1 for the boss
  SIXFOLD_CONFIG((enemyIds, EnemyIds), (bossIndex, BossIndex), (displayIndex))

  std::string DisplayEnemyId() const {
    for (const int index : {displayIndex, bossIndex, 0})
      if (index >= 0 && size_t(index) < enemyIds.size()) return enemyIds[size_t(index)];
    return "";
  }
};

// A monster lord that can be challenged.
struct LordChallengeEntry {
  std::string characterId;
  int unlockClearedLevel = 0;
  SIXFOLD_CONFIG((characterId, CharacterId), (unlockClearedLevel, UnlockClearedLevel))
};

struct ArenaConfig : Config {
  std::vector<ArenaStage> humanStages, monsterStages, towerStages, chaosStages;  // stage 1 first
  int crystalPerWin = 100, chaosCrystalPerWin = 50;
  float aptitudePercentPerLevel = 2;  // enemies' bonus, multiplied by the stage's number
  int unlockClearedLevel = 4;
  std::vector<LordChallengeEntry> lordChallenges;
  int lordTicketCost = 20;  // crystals for one lord
  SIXFOLD_CONFIG((humanStages, HumanStages), (monsterStages, MonsterStages), (towerStages, TowerStages),
                 (chaosStages, ChaosStages), (crystalPerWin, CrystalPerWin), (chaosCrystalPerWin, ChaosCrystalPerWin),
                 (aptitudePercentPerLevel, AptitudePercentPerLevel), (unlockClearedLevel, UnlockClearedLevel),
                 (lordChallenges, LordChallenges), (lordTicketCost, LordTicketCost))

  const std::vector<ArenaStage>& GetStages(ArenaType type) const {
    switch (type) {
      case ArenaType::Monster:
        return monsterStages;
      case ArenaType::Tower:
        return towerStages;
      case ArenaType::Chaos:
        return chaosStages;
      default:
        return humanStages;
    }
  }
  // Stages count from 1. Returns null if out of range.
  const ArenaStage* GetStage(ArenaType type, int stage) const {
    return stage >= 1 && stage <= GetMaxStage(type) ? &GetStages(type)[size_t(stage) - 1] : nullptr;
  }
  int GetMaxStage(ArenaType type) const { return int(GetStages(type).size()); }
};

}  // namespace sixfold
