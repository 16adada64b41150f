/*
 * Works out and grants what a beaten level is worth. SettleClear gathers the stars, records them
 * with the player, pays what is new, and then reads the run's totals into the result. The two
 * smaller functions are shared with sweeps and battles, so that enemies and bosses pay by the same
 * rules everywhere.
 */
#include "explore/LevelSettlement.h"

#include <algorithm>

#include "collection/TrinketSystem.h"
#include "data/DataManager.h"
#include "data/LevelUtil.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/configs/LevelConfig.h"
#include "explore/ExploreData.h"
#include "explore/LevelStarRewards.h"

namespace sixfold {

// Each enemy level adds a tenth: 20 gold at level 5 becomes 1.5 × 20 = 30. Levels below 0 count as
// 0, and no drop stays no drop.
int LevelSettlement::ScaledDropGold(int enemyLevel, int dropGold) {
  return dropGold <= 0 ? 0 : RoundToInt((float(std::max(0, enemyLevel)) * 0.1f + 1) * float(dropGold));
}

// Accepts a null config, which like CoreType::None leaves the count at 0 and grants nothing.
void LevelSettlement::GrantBossCores(const LevelConfig* config, LevelSettleResult& result) {
  result.RewardCoreType = config ? config->coreType : CoreType::None;
  if (result.RewardCoreType == CoreType::None) return;
  result.RewardCoreCount = TrinketSystem::RollCoreDropCount();
  DataManager::GetPlayerData().AddBossCore(result.RewardCoreType, result.RewardCoreCount);
}

LevelSettleResult LevelSettlement::SettleClear(bool noMemberDied) {
  ExploreData& run = DataManager::GetExploreData();
  PlayerData& player = DataManager::GetPlayerData();
  const std::string& levelId = run.CurrentLevelId();
  const LevelConfig* config = LevelUtil::ResolveLevelConfig(levelId);

  int earned = LevelStarRewards::kCleared;
  if (noMemberDied) earned |= LevelStarRewards::kNobodyFell;
  if (run.GetExploreRatio() >= 1) earned |= LevelStarRewards::kAllExplored;

  LevelSettleResult result;
  result.Success = true;
  result.LevelId = levelId;
  // Returns only the bits not held before, and the first-time rewards below depend on that. The
  // total is read afterwards so that it includes them.
  result.NewlyStarMask = player.RecordLevelStars(levelId, earned);
  result.TotalStarMask = player.GetLevelStarMask(levelId);
  result.PlayerResult = player.MarkLevelCleared(levelId);
  // An idle run keeps to the way it follows. A run from an older save may lack its first steps.
  if (!run.IsIdleActive() && int(run.GetStepHistory().size()) == run.GetMap().StepsToLastRow()) {
    player.RecordIdleRoute(levelId, run.GetStepHistory());
    SaveManager::MarkDirty();
  }
  GrantBossCores(config, result);
  if (config && config->clearGold > 0) {
    player.AddGold(config->clearGold);
    // The clear gold joins the run's tally before RewardGold is read from it below; otherwise the
    // result would show less than was paid.
    run.AddRunRewardGold(config->clearGold);
  }
  result.RewardCrystal = result.NewlyStarMask & LevelStarRewards::kCleared ? LevelStarRewards::kFirstClearCrystal : 0;
  // A first clear without losses gives mask 3, so 20 + 30 = 50 chaos crystals; exploring
  // everything on a later run gives mask 4 and another 50.
  result.RewardChaosCrystal = LevelStarRewards::TotalChaos(result.NewlyStarMask);
  player.AddCrystal(result.RewardCrystal);
  player.AddChaosCrystal(result.RewardChaosCrystal);
  result.RewardGold = run.GetRunRewardGold();
  result.RewardItems = run.BuildRewardItemList();
  result.RewardSoulGemUids = run.GetRunRewardSoulGemUids();
  return result;
}

}  // namespace sixfold
