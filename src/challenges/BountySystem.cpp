/*
 * Runs the player's task board from its renewal to the payment of rewards. GetSlots first lets
 * EnsureFresh replace a stale board, then hands out the stored slots. Kills raise a hunt's
 * progress, a won battle marks a challenge as done, and collections are counted from what the
 * player owns at that moment; IsAchieved brings the three together for TryClaim, which takes any
 * goods and pays. A battle in progress is remembered by its slot index, so the board must not be
 * replaced until SettleChallenge has cleared it.
 */
#include "challenges/BountySystem.h"

#include <algorithm>

#include "battle/ExpSystem.h"
#include "challenges/PendingChallenge.h"
#include "collection/MonthlyCardSystem.h"
#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/DataManager.h"
#include "data/NetworkTimeService.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/SoulGem.h"
#include "data/configs/CharacterConfig.h"
#include "explore/ExploreData.h"
#include "soulgem/SoulGemSystem.h"

namespace sixfold {
namespace {

constexpr char kUnavailableMessage[] = "该委托当前不可操作";

// An enemy without an id never counts, even for a hunt of any boss. For such a hunt either sign is
// enough: the boss look reported with the kill, or the boss flag in its config.
bool CountsFor(const BountySlotSave& hunt, const EnemyExpDrop& enemy) {
  if (enemy.EnemyId.empty()) return false;
  if (!hunt.huntAnyBoss) return enemy.EnemyId == hunt.huntEnemyId;
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(enemy.EnemyId);
  return enemy.HasBossLook || (config && config->isBoss);
}

// Whether a promotion leaves the board alone until this task is claimed. A collection's goods stay with the player.
bool HoldsBoard(const BountySlotSave& slot) {
  // IsAchieved is false for claimed tasks, so a task stops holding the board as soon as it is paid
  // out.
  return slot.taskType != BountyTaskType::Collect && BountySystem::IsAchieved(slot);
}

bool ConsumeGems(PlayerData& player, const BountySlotSave& slot) {
  const auto gems = BountySystem::PickGems(player, slot);
  // Refuses before the first removal, so a shortage costs no gems. The picked list holds its own
  // pointers, and removing gems from the player does not disturb the loop.
  if (std::ssize(gems) < slot.requiredCount) return false;
  for (const auto& gem : gems) player.RemoveSoulGemByUID(gem->UID);
  return true;
}

bool ConsumeItems(PlayerData& player, const std::string& itemId, int count) {
  // The warehouse is drained first. For 5 items with 3 in the warehouse, 3 come from there and 2
  // from the backpack; with only 1 in the backpack the next check refuses before anything is
  // taken.
  const int fromWarehouse = std::min(count, player.GetWarehouseCount(itemId)), fromBackpack = count - fromWarehouse;
  if (player.GetBackpackCount(itemId) < fromBackpack) return false;
  if (fromWarehouse > 0) player.ConsumeWarehouseItem(itemId, fromWarehouse);
  if (fromBackpack > 0) player.ConsumeBackpackItem(itemId, fromBackpack);
  return true;
}

// Crystals are the base reward already.
bool HasSpecialGoods(const BountySlotSave& slot) {
  return slot.specialCount > 0 && slot.specialGoodsType != ChaosGoodsType::Crystal &&
         (slot.specialGoodsType != ChaosGoodsType::Item || !slot.specialItemId.empty());
}

}  // namespace

// --- The board

const std::vector<BountySlotSave>& BountySystem::GetSlots() {
  EnsureFresh();
  return Player().BountySlots();
}

bool BountySystem::EnsureFresh() {
  PlayerData& player = Player();
  // The pending battle knows its task only by index, which would point to a different task on a
  // new board.
  if (player.BountyPendingChallenge() >= 0) return false;
  const std::vector<BountySlotSave>& slots = player.BountySlots();
  const bool isOfOldRank = player.AdventureRank() != player.BountyGeneratedRank();
  // An incomplete or fully claimed board is replaced at any rank. After a change of rank, a
  // finished hunt or challenge that is still unclaimed delays the replacement; once it is claimed,
  // the next call rolls.
  const bool isStale =
      std::ssize(slots) < kSlotCount || AllClaimed(player) || (isOfOldRank && std::ranges::none_of(slots, HoldsBoard));
  if (!isStale) return false;
  GenerateSlots(player, player.AdventureRank());
  SaveManager::MarkDirty();
  return true;
}

bool BountySystem::AllClaimed(const PlayerData& player) {
  // all_of holds for an empty list, hence the separate test: a board without tasks is not a
  // claimed one.
  return !player.bountySlots.empty() && std::ranges::all_of(player.bountySlots, &BountySlotSave::claimed);
}

BountySlotSave* BountySystem::GetSlot(PlayerData& player, int index) {
  std::vector<BountySlotSave>& slots = player.BountySlots();
  // The pointer leads into the player's own list and must not be kept across GenerateSlots. The
  // index -1, which means that no battle is pending, gives null like any other index outside the
  // board.
  return index >= 0 && index < std::ssize(slots) ? &slots[size_t(index)] : nullptr;
}

int BountySystem::GetFreeRefreshTotal(const PlayerData& player, int today) {
  // With 10 refreshes per card, two active cards give 20.
  return kFreeRefreshesPerCard * MonthlyCardSystem::GetActiveCardCount(player, today);
}

int BountySystem::GetFreeRefreshTotal() {
  const std::optional<int> today = NetworkTimeService::TryGetSessionDayStamp();
  return today ? GetFreeRefreshTotal(Player(), *today) : 0;
}

int BountySystem::GetFreeRefreshRemaining() {
  const std::optional<int> today = NetworkTimeService::TryGetSessionDayStamp();
  if (!today) return 0;
  // The used count can exceed the total when a card runs out during the day: 15 used of 10 leaves
  // 0, not -5.
  return std::max(0, GetFreeRefreshTotal(Player(), *today) - Player().GetBountyFreeRefreshUsedToday(*today));
}

std::string BountySystem::TryRefresh() {
  PlayerData& player = Player();
  if (player.BountyPendingChallenge() >= 0) return PendingChallenge::kBusyMessage;
  // Free refreshes go first. Crystals are spent when none remain, which includes having no network
  // time.
  if (GetFreeRefreshRemaining() > 0)
    player.AddBountyFreeRefreshUsedToday(*NetworkTimeService::TryGetSessionDayStamp());
  else if (!player.SpendCrystal(kRefreshCost))
    return "水晶不足";

  // Unlike EnsureFresh, a refresh replaces the board even if it holds finished tasks that are not
  // yet claimed.
  GenerateSlots(player, player.AdventureRank());
  SaveManager::MarkDirty();
  return {};
}

// --- Progress

bool BountySystem::IsAchieved(const BountySlotSave& slot) {
  if (slot.claimed) return false;
  if (slot.taskType == BountyTaskType::Hunt) return slot.progress >= slot.requiredCount;
  // Counted anew each time, so a collection can fall back to unfinished when the player spends the
  // goods elsewhere.
  if (slot.taskType == BountyTaskType::Collect) return GetCollectOwned(slot) >= slot.requiredCount;
  return slot.taskType == BountyTaskType::Challenge && slot.challengeDone;
}

// A lost challenge stays fightable, since only a win sets challengeDone. A won one can no longer
// be fought but waits to be claimed.
bool BountySystem::IsFightable(const BountySlotSave& slot) {
  return slot.taskType == BountyTaskType::Challenge && !slot.claimed && !slot.challengeDone;
}

// Looks at the stored board without EnsureFresh, so asking never rolls new tasks.
bool BountySystem::HasClaimable() { return std::ranges::any_of(Player().BountySlots(), IsAchieved); }

// The counting and the picking of gems both use this test, so the progress shown matches what a
// claim can take.
bool BountySystem::IsGemTurnable(const SoulGem& gem, int requiredStars) {
  return !gem.IsEquipped() && !gem.Locked && gem.StarCap >= requiredStars;
}

int BountySystem::GetCollectOwned(const BountySlotSave& slot) {
  const PlayerData& player = Player();
  // Adds up the same two stores that ConsumeItems draws from.
  if (slot.collectType == BountyCollectType::Item)
    return AddSaturated(player.GetWarehouseCount(slot.collectItemId), player.GetBackpackCount(slot.collectItemId));
  if (slot.collectType == BountyCollectType::BossCore) return player.GetBossCoreCount(slot.collectCoreType);
  return int(std::ranges::count_if(player.soulGems,
                                   [&](const auto& gem) { return IsGemTurnable(*gem, slot.collectGemStars); }));
}

void BountySystem::ReportKills(const std::vector<EnemyExpDrop>& enemies) {
  bool changed = false;
  for (BountySlotSave& slot : Player().BountySlots()) {
    if (slot.taskType != BountyTaskType::Hunt || slot.claimed) continue;
    // Each enemy in the list counts singly, and one kill may advance several hunts. Progress stops
    // at the target: at 2 of 3, two matching kills give 3.
    for (const EnemyExpDrop& enemy : enemies)
      if (slot.progress < slot.requiredCount && CountsFor(slot, enemy)) {
        ++slot.progress;
        changed = true;
      }
  }
  if (changed) SaveManager::MarkDirty();
}

// --- Challenge battles

std::string BountySystem::TryStartChallenge(int slotIndex) {
  if (PendingChallenge::IsBountyArenaOrLord()) return PendingChallenge::kBusyMessage;
  const BountySlotSave* slot = GetSlot(Player(), slotIndex);
  if (!slot || !IsFightable(*slot) || slot->challengeEnemyIds.empty()) return kUnavailableMessage;

  ExploreData& explore = DataManager::GetExploreData();
  explore.EnsureExploreFormation();
  if (explore.GetFrontMembers().empty()) return PendingChallenge::kNoFrontMessage;
  // Set after all checks, so a refusal leaves nothing pending.
  Player().SetBountyPendingChallenge(slotIndex);
  SaveManager::MarkDirty();
  return {};
}

const BountySlotSave* BountySystem::GetPendingChallengeSlot() {
  return GetSlot(Player(), Player().BountyPendingChallenge());
}

void BountySystem::SettleChallenge(bool win) {
  PlayerData& player = Player();
  // The slot has to be looked up before the index is reset below. A loss changes nothing on the
  // slot, and the player may try again.
  if (BountySlotSave* slot = GetSlot(player, player.BountyPendingChallenge()); slot && win) slot->challengeDone = true;
  player.SetBountyPendingChallenge(-1);
  DataManager::GetExploreData().EnsureExploreFormation();
}

// --- Claims

std::vector<LootEntry> BountySystem::GetRewardPreview(const BountySlotSave& slot) {
  // Every reward type other than gold pays crystals, so special goods come on top of them.
  // TryClaim grants this same list, which keeps the preview and the payment equal.
  const bool paysGold = slot.rewardType == BountyRewardType::Gold;
  std::vector rewards{paysGold ? LootEntry::Gold(slot.rewardGold) : LootEntry::Crystal(slot.rewardCrystal)};
  if (HasSpecialGoods(slot))
    rewards.push_back(
        LootEntry::Goods(slot.specialGoodsType, slot.specialItemId, slot.specialCoreType, slot.specialCount));
  return rewards;
}

std::vector<std::shared_ptr<SoulGem>> BountySystem::PickGems(const PlayerData& player, const BountySlotSave& slot) {
  // A copy of the list, so that filtering and sorting leave the player's own order alone.
  auto gems = player.soulGems;
  std::erase_if(gems, [&](const auto& gem) { return !IsGemTurnable(*gem, slot.collectGemStars); });
  // Sorts ascending, with false before true. Of an upgraded gem with cap 3, a plain one with cap 4
  // and a plain one with cap 3, a claim for two takes the plain cap 3, then the plain cap 4. Equal
  // gems keep the player's order.
  std::ranges::stable_sort(
      gems, {}, [](const auto& gem) { return std::tuple(SoulGemSystem::IsUpgraded(*gem), gem->StarCap, gem->Level); });
  // A negative count is raised to 0 before the cast, as it would otherwise become a huge size and
  // select every gem. Fewer gems than required may come back, which ConsumeGems checks.
  gems.resize(std::min(gems.size(), size_t(std::max(0, slot.requiredCount))));
  return gems;
}

bool BountySystem::ConsumeCollect(PlayerData& player, const BountySlotSave& slot) {
  if (slot.collectType == BountyCollectType::SoulGem) return ConsumeGems(player, slot);
  if (slot.collectType == BountyCollectType::BossCore)
    return player.SpendBossCore(slot.collectCoreType, slot.requiredCount);
  return ConsumeItems(player, slot.collectItemId, slot.requiredCount);
}

std::optional<std::vector<LootEntry>> BountySystem::TryClaim(int slotIndex, std::string& error) {
  PlayerData& player = Player();
  BountySlotSave* slot = GetSlot(player, slotIndex);
  error.clear();
  // The order matters: the goods are taken inside the second condition, and only after the task
  // has proved unclaimed and achieved. If taking them fails, the same refusal is given and nothing
  // is paid.
  if (!slot || slot->claimed)
    error = kUnavailableMessage;
  else if (!IsAchieved(*slot) || (slot->taskType == BountyTaskType::Collect && !ConsumeCollect(player, *slot)))
    error = "委托尚未达成";
  if (!error.empty()) return {};

  std::vector<LootEntry> rewards = GetRewardPreview(*slot);
  for (const LootEntry& reward : rewards) player.Grant(reward);
  // Blocks a second payment, and counts towards AllClaimed, which lets the next EnsureFresh renew
  // the board.
  slot->claimed = true;
  SaveManager::MarkDirty();
  return rewards;
}

}  // namespace sixfold
