// The exploration record as the save file holds it.
#pragma once
#include "data/ExploreProgress.h"
#include "data/configs/ExploreMapData.h"
#include "data/saves/ItemStack.h"

namespace sixfold {

// A character in a party slot. 0 to 2 are the front row.
struct SlotSave {
  // The slot's position is stored with it, so it doesn't depend on the place in the list, and
  // empty slots can be left out.
  int index = 0;
  std::string uid;
  int hp = 0, sp = 0;
  // Compares all four fields: the same character in the same slot with other hp counts as
  // different.
  SIXFOLD_RECORD(index, uid, hp, sp)
  bool operator==(const SlotSave&) const = default;
};

struct FormationSave {
  int key = 0;  // FormationKey
  std::vector<SlotSave> slots;
  SIXFOLD_RECORD(key, slots)
};

// What one finished round of an idle run gave.
struct IdleRoundSave {
  int rewardGold = 0;
  std::vector<ItemStack> rewardItems;
  int rewardCrystal = 0, rewardChaosCrystal = 0;
  // The type starts at 0 like the count, so look at the count to see whether the round gave cores.
  int rewardCoreType = 0, rewardCoreCount = 0;
  std::vector<std::string> rewardSoulGemUids;
  SIXFOLD_RECORD(rewardGold, rewardItems, rewardCrystal, rewardChaosCrystal, rewardCoreType, rewardCoreCount,
                 rewardSoulGemUids)
};

struct ExploreSave {
  std::string levelId;
  std::vector<std::string> team;  // always empty
  int playerX = 0, playerY = 0;
  // The coordinates start at 0, which looks the same as a real position 0. So this flag, not the
  // pair, tells whether they hold anything. The pendingFrom pair has a flag of its own for the
  // same reason.
  bool hasPending = false;
  int pendingX = 0, pendingY = 0;
  bool hasPendingFrom = false;
  int pendingFromX = 0, pendingFromY = 0;
  bool hasMap = false;
  // Held by value, so a map object is there even without a map.
  ExploreMapData map;  // valid only if hasMap
  ExploreProgress progress;
  std::vector<SlotSave> slots;
  std::vector<FormationSave> formationTeams;
  int runRewardGold = 0;
  std::vector<ItemStack> runRewardItems;
  std::vector<std::string> runRewardSoulGemUids;
  int torchSteps = 0;
  bool firstLevel1Run = false;
  std::vector<int> stepHistory;
  bool idleActive = false, idlePaused = false;
  int idleRouteCursor = 0;
  bool idlePendingNextRound = false;
  // One entry for each finished round, separate from the runReward fields above.
  std::vector<IdleRoundSave> idleRounds;
  SIXFOLD_RECORD(levelId, team, playerX, playerY, hasPending, pendingX, pendingY, hasPendingFrom, pendingFromX,
                 pendingFromY, hasMap, map, progress, slots, formationTeams, runRewardGold, runRewardItems,
                 runRewardSoulGemUids, torchSteps, firstLevel1Run, stepHistory, idleActive, idlePaused, idleRouteCursor,
                 idlePendingNextRound, idleRounds)
};

}  // namespace sixfold
