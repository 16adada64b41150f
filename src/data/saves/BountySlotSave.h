/*
 * Describes one task completely: what it asks for, how far it has come and what it pays. The
 * fields for the different kinds of goal and reward lie side by side, so a slot has them all,
 * whatever its type fields say.
 */
#pragma once
#include "data/Enums.h"
#include "engine/core/Record.h"

namespace sixfold {

// One task of the bounty board; the live board is made of these.
struct BountySlotSave {
  BountyTaskType taskType = BountyTaskType::Hunt;
  BountyDifficulty difficulty = BountyDifficulty::Low;
  bool rare = false, claimed = false;
  int requiredCount = 0, progress = 0;
  bool challengeDone = false;
  std::string huntEnemyId;
  bool huntAnyBoss = false;
  BountyCollectType collectType = BountyCollectType::Item;
  std::string collectItemId;
  // A new slot already names a core here, so this value alone doesn't show that a core is wanted.
  CoreType collectCoreType = CoreType::CrimsonEye;
  int collectGemStars = 0;
  // Parallel to challengeLevels: entry i of both belongs to the same enemy, so change them
  // together.
  std::vector<std::string> challengeEnemyIds;
  std::vector<int> challengeLevels;  // one for each enemy
  bool isWanted = false;
  std::string wantedName, npcName, flavorText;
  BountyRewardType rewardType = BountyRewardType::Gold;
  int rewardGold = 0, rewardCrystal = 0;
  ChaosGoodsType specialGoodsType = ChaosGoodsType::SweepTicket;
  std::string specialItemId;
  CoreType specialCoreType = CoreType::CrimsonEye;
  int specialCount = 0;
  // Names the fields a second time; a new field has to be added here too.
  SIXFOLD_RECORD(taskType, difficulty, rare, claimed, requiredCount, progress, challengeDone, huntEnemyId, huntAnyBoss,
                 collectType, collectItemId, collectCoreType, collectGemStars, challengeEnemyIds, challengeLevels,
                 isWanted, wantedName, npcName, flavorText, rewardType, rewardGold, rewardCrystal, specialGoodsType,
                 specialItemId, specialCoreType, specialCount)
};

}  // namespace sixfold
