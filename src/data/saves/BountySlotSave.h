#pragma once
#include "engine/core/Record.h"

namespace sixfold {

// One task of the bounty board; the live board is made of these. Enumerations are stored by number.
struct BountySlotSave {
  int taskType = 0;    // BountyTaskType
  int difficulty = 0;  // BountyDifficulty
  bool rare = false, claimed = false;
  int requiredCount = 0, progress = 0;
  bool challengeDone = false;
  std::string huntEnemyId;
  bool huntAnyBoss = false;
  int collectType = 0;  // BountyCollectType
  std::string collectItemId;
  int collectCoreType = 0;  // CoreType
  int collectGemStars = 0;
  std::vector<std::string> challengeEnemyIds;
  std::vector<int> challengeLevels;  // one for each enemy
  bool isWanted = false;
  std::string wantedName, npcName, flavorText;
  int rewardType = 0;  // BountyRewardType
  int rewardGold = 0, rewardCrystal = 0;
  int specialGoodsType = 0;  // ChaosGoodsType
  std::string specialItemId;
  int specialCoreType = 0;  // CoreType
  int specialCount = 0;
  SIXFOLD_RECORD(taskType, difficulty, rare, claimed, requiredCount, progress, challengeDone, huntEnemyId, huntAnyBoss,
                 collectType, collectItemId, collectCoreType, collectGemStars, challengeEnemyIds, challengeLevels,
                 isWanted, wantedName, npcName, flavorText, rewardType, rewardGold, rewardCrystal, specialGoodsType,
                 specialItemId, specialCoreType, specialCount)
};

}  // namespace sixfold
