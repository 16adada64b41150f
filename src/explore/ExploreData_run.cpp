// What the run has brought, and idle runs.
#include <algorithm>

#include "data/CharacterData.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "explore/ExploreData.h"

namespace sixfold {

// --- Rewards

void ExploreData::ResetRunRewards() {
  runRewardGold = 0;
  runRewardItems.Clear();
  runRewardSoulGemUids.Clear();
}

// Item counts are merged per id with AddSaturated, so a very large total cannot wrap to a negative
// number. Soul gems do not come in this way: AddRunRewardSoulGem takes their uids one at a time.
void ExploreData::AccumulateRunReward(const ExploreRewardData& reward) {
  AddRunRewardGold(reward.gold);
  for (const auto& [itemId, count] : reward.GetItemCounts()) {
    int& gathered = runRewardItems[itemId];
    gathered = AddSaturated(gathered, count);
  }
}

// An empty uid is dropped here, which also filters the list when LoadSnapshot passes saved uids
// through this method.
void ExploreData::AddRunRewardSoulGem(std::string_view uid) {
  if (!uid.empty()) runRewardSoulGemUids.Add(std::string(uid));
}

std::vector<std::string> ExploreData::GetRunRewardSoulGemUids() const {
  return {runRewardSoulGemUids.begin(), runRewardSoulGemUids.end()};
}

std::vector<ItemStack> ExploreData::BuildRewardItemList() const {
  std::vector<ItemStack> stacks;
  for (const auto& [itemId, count] : runRewardItems) stacks.push_back({itemId, count});
  return stacks;
}

// --- Idle runs

void ExploreData::BeginIdleRun(std::string_view levelId) {
  // Results of an earlier idle run would otherwise be counted with the new one.
  idleRoundResults.clear();
  idlePendingNextRound = false;
  isIdleActive = true;
  isIdlePaused = false;
  LoadLevel(levelId);
}

// An idle run keeps no history, so the way so far is taken from the route. Beating the boss records all of it.
void ExploreData::InvalidateIdle() {
  // The history is rebuilt before EndIdleRun is called, while the flag and the cursor still
  // describe this run. With a route of 5 steps, a cursor of 3 copies the first 3 and a cursor of 7
  // copies all 5. Outside an idle run, or without a route, the history stays as it is.
  const std::vector<int>* route = DataManager::GetPlayerData().TryGetIdleRoute(currentLevelId);
  if (isIdleActive && route)
    currentStepHistory.assign(route->begin(), route->begin() + std::clamp(idleRouteCursor, 0, int(route->size())));
  EndIdleRun();
}

// Reads the step under the cursor without moving it. On a route of 4 steps, cursor 3 gives the
// last one and cursor 4 gives nothing.
std::optional<int> ExploreData::TryPeekIdleStep() const {
  const std::vector<int>* route = DataManager::GetPlayerData().TryGetIdleRoute(currentLevelId);
  if (!route || idleRouteCursor < 0 || size_t(idleRouteCursor) >= route->size()) return {};
  return route->at(size_t(idleRouteCursor));
}

// Copies the totals of the run and does not reset them itself, so a second call for the same round
// would add the same rewards again.
void ExploreData::AppendCurrentRunAsIdleRound() {
  if (!isIdleActive) return;
  LevelSettleResult result;
  result.LevelId = currentLevelId;
  result.RewardGold = runRewardGold;
  result.RewardItems = BuildRewardItemList();
  result.RewardSoulGemUids = GetRunRewardSoulGemUids();
  AddIdleRoundResult(std::move(result));
}

void ExploreData::FillPartyHp() {
  // Each member carries two sets of attributes, and each set is filled to its own maximum.
  for (const Member& member : GetMembers())
    for (CharacterAttributes* attributes : {&member->attributes, &member->battleAttributes})
      attributes->SetHp(attributes->MaxHp());
  formationDirty = true;
}

void ExploreData::FillPartySp() {
  for (const Member& member : GetMembers())
    for (CharacterAttributes* attributes : {&member->attributes, &member->battleAttributes})
      attributes->SetSp(attributes->MaxSp());
  formationDirty = true;
}

// The values go in by position, so their order must match that of IdleRoundSave. The level id is
// not among them, and FromIdleRoundSave leaves it at its default.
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
  // A number that fits no CoreType is read as None.
  result.RewardCoreType = EnumFromNumber<CoreType>(save.rewardCoreType).value_or(CoreType::None);
  result.RewardCoreCount = save.rewardCoreCount;
  result.RewardSoulGemUids = save.rewardSoulGemUids;
  return result;
}

}  // namespace sixfold
