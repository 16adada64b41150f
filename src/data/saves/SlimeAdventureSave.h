// The slime adventure as the save file holds it.
#pragma once
#include "data/configs/ExploreMapData.h"

namespace sixfold {

// One slime's state. The same struct serves for the slimes of a run and for the committed ones, so
// a new field appears in both.
struct SlimeStateSave {
  std::string characterId;
  // Levels start at 1 and not at 0 as in ServantSave.
  int level = 1, exp = 0;
  std::vector<int> aptitudeBonusByKey;  // in the order of Servant::PrimaryKeys
  std::vector<std::string> skillIds;
  // 0 is a real value, namely no hp left. So test for negative before using the number; the start
  // value -1 spares the writer from knowing the maximum.
  int hp = -1;  // negative: full
  int sp = 0;
  SIXFOLD_RECORD(characterId, level, exp, aptitudeBonusByKey, skillIds, hp, sp)
};

// One run, with its own team, map and position.
struct SlimeRunSave {
  std::vector<std::string> frontIds, backIds;
  // Copies by value: changing a state here leaves committedSlimes in SlimeAdventureSave as it was.
  std::vector<SlimeStateSave> teamStates;
  bool hasMap = false;
  ExploreMapData map;  // valid only if hasMap
  int playerX = 0, playerY = 0;
  // The coordinates start at 0, so only the flag tells an unused pair from position 0, 0.
  bool hasPending = false;
  int pendingX = 0, pendingY = 0;
  bool hasPendingFrom = false;
  int pendingFromX = 0, pendingFromY = 0;
  bool springPoisoned = false, lost = false, won = false;
  SIXFOLD_RECORD(frontIds, backIds, teamStates, hasMap, map, playerX, playerY, hasPending, pendingX, pendingY,
                 hasPendingFrom, pendingFromX, pendingFromY, springPoisoned, lost, won)
};

struct SlimeAdventureSave {
  bool hasSeenIntroVideo = false, hasDoneFirstEntry = false, hasSeenModuleIntro = false, hasSeenDemonHostVideo = false;
  // The slimes as they stand outside the run; currentRun.teamStates holds the run's own copies.
  std::vector<SlimeStateSave> committedSlimes;
  std::vector<std::string> formationFront, formationBack;
  bool hasRun = false;
  // Always present as an object, so reading it without a run gives start values and no error.
  SlimeRunSave currentRun;  // valid only if hasRun
  std::vector<std::string> unlockedSkillIds;
  int points = 0;
  bool hasEverClearedRun = false;
  int dailyCapDayStamp = 0, dailyGoldGained = 0, dailyCrystalGained = 0, dailyChaosCrystalGained = 0;
  std::vector<int> enhanceLevels;     // by SlimeEnhanceType
  std::vector<int> trialClearedTier;  // in the order of Servant::PrimaryKeys
  bool hasPendingTrial = false;
  // The index starts at -1 because 0 is the first type.
  int pendingTrialTypeIndex = -1, pendingTrialDifficulty = 0;
  bool pendingShowdown = false;
  int dailyShowdownDayStamp = 0, dailyShowdownBestDamage = 0;
  bool dailyShowdownRewardClaimed = false;
  // -1 until there is a grade, so that grade index 0 stays distinguishable.
  int showdownBestGradeEverIndex = -1;
  std::vector<int> claimedAchievements;
  bool allAchievementsRewardGranted = false;
  // The position is the item's number in that enumeration, so inserting an item in its middle
  // would shift the stored counts.
  std::vector<int> shopPurchaseCounts;  // by SlimeShopLimitedItem
  SIXFOLD_RECORD(hasSeenIntroVideo, hasDoneFirstEntry, hasSeenModuleIntro, hasSeenDemonHostVideo, committedSlimes,
                 formationFront, formationBack, hasRun, currentRun, unlockedSkillIds, points, hasEverClearedRun,
                 dailyCapDayStamp, dailyGoldGained, dailyCrystalGained, dailyChaosCrystalGained, enhanceLevels,
                 trialClearedTier, hasPendingTrial, pendingTrialTypeIndex, pendingTrialDifficulty, pendingShowdown,
                 dailyShowdownDayStamp, dailyShowdownBestDamage, dailyShowdownRewardClaimed, showdownBestGradeEverIndex,
                 claimedAchievements, allAchievementsRewardGranted, shopPurchaseCounts)
};

}  // namespace sixfold
