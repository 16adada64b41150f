// The level, the step under way, rewards and the save. The party: ExploreData_party.cpp.
#include "explore/ExploreData.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/PlayerData.h"

namespace sixfold {
namespace {

// An altar or event stays open during a slime session.
bool IsUsedUp(ExploreTileType type, bool slimeSession) {
  switch (type) {
    case ExploreTileType::Enemy:
    case ExploreTileType::Boss:
    case ExploreTileType::Reward:
    case ExploreTileType::Effect:
      return true;
    case ExploreTileType::Altar:
    case ExploreTileType::Event:
      return !slimeSession;
    default:
      return false;
  }
}

}  // namespace

ExploreData::ExploreData() = default;
ExploreData::~ExploreData() = default;

// --- The step under way

const ExploreTileData* ExploreData::GetPendingTileData() const {
  return mapData && pendingStep ? mapData->GetTileData(pendingStep->x, pendingStep->y) : nullptr;
}

bool ExploreData::IsPendingBossBattle() const {
  const ExploreTileData* tile = GetPendingTileData();
  return tile && tile->type == ExploreTileType::Boss;
}

bool ExploreData::IsPendingFinalBossBattle() const {
  return IsPendingBossBattle() && pendingStep->y == mapData->height - 1;
}

const std::vector<EnemySpawn>* ExploreData::GetPendingEnemies() const {
  const ExploreTileData* tile = GetPendingTileData();
  return tile ? &tile->enemies : nullptr;
}

void ExploreData::CommitPendingStep() {
  if (!pendingStep) return;
  playerPos = *pendingStep;
  ExploreTileData* tile = mapData ? mapData->GetTileData(playerPos.x, playerPos.y) : nullptr;
  if (tile && IsUsedUp(tile->type, isSlimeAdventureActive)) tile->MarkTriggered();
  if (torchSteps > 0 && --torchSteps == 0) pendingTorchExpiredTip = true;
  if (pendingStepFrom) {
    if (isIdleActive)
      ++idleRouteCursor;
    else
      RecordStepHistory(playerPos.x - pendingStepFrom->x);
  }
  ClearPendingStep();
}

void ExploreData::CancelPendingStep() {
  if (pendingStepFrom) playerPos = *pendingStepFrom;
  ClearPendingStep();
}

float ExploreData::GetExploreRatio() const {
  if (!mapData) return 0;
  int explored = 0, all = 0;
  for (int y = 0; y < mapData->height; ++y)
    for (int x = 0; x < mapData->width; ++x) {
      if (mapData->GetTile(x, y) == ExploreTileType::Empty) continue;
      ++all;
      explored += progress.IsExplored(currentLevelId, x, y);
    }
  return all == 0 ? 0 : float(explored) / float(all);
}

// --- What the run has brought

void ExploreData::ResetRunRewards() {
  runRewardGold = 0;
  runRewardItems.Clear();
  runRewardSoulGemUids.Clear();
}

void ExploreData::AccumulateRunReward(const ExploreRewardData& reward) {
  AddRunRewardGold(reward.gold);
  for (const auto& [itemId, count] : reward.GetItemCounts()) {
    int& gathered = runRewardItems[itemId];
    gathered = AddSaturated(gathered, count);
  }
}

void ExploreData::AddRunRewardSoulGem(std::string_view uid) {
  if (!uid.empty()) runRewardSoulGemUids.Add(std::string(uid));
}

std::vector<std::string> ExploreData::GetRunRewardSoulGemUids() const {
  return {runRewardSoulGemUids.begin(), runRewardSoulGemUids.end()};
}

IdleRoundSave ExploreData::ToIdleRoundSave(const LevelSettleResult& result) {
  return {result.RewardGold,          result.RewardItems,     result.RewardCrystal,    result.RewardChaosCrystal,
          int(result.RewardCoreType), result.RewardCoreCount, result.RewardSoulGemUids};
}

LevelSettleResult ExploreData::FromIdleRoundSave(const IdleRoundSave& save) {
  LevelSettleResult result;
  result.RewardGold = save.rewardGold;
  result.RewardItems = save.rewardItems;
  result.RewardCrystal = save.rewardCrystal;
  result.RewardChaosCrystal = save.rewardChaosCrystal;
  result.RewardCoreType = EnumFromNumber<CoreType>(save.rewardCoreType).value_or(CoreType::None);
  result.RewardCoreCount = save.rewardCoreCount;
  result.RewardSoulGemUids = save.rewardSoulGemUids;
  return result;
}

}  // namespace sixfold
