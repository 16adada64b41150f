// Rolling a board: its tasks, their targets, clients, rarity and rewards.
#include <algorithm>

#include "challenges/BountySystem.h"
#include "data/ConfigManager.h"
#include "data/PlayerData.h"
#include "data/configs/BountyConfig.h"
#include "engine/platform/Random.h"

namespace sixfold {
namespace {

// Stands in when the config has no reward tier for the task's difficulty.
constexpr BountyRewardTier kFallbackTier{200, 40};

// The result serves as an index in PickFrom, so the count must not be 0; callers test for empty
// lists first.
int Next(size_t count) { return int(BountySystem::Rng().Below(count)); }
bool Chance(int percent) { return Next(100) < percent; }

template <class T>
const T& PickFrom(const std::vector<T>& items) {
  return items[size_t(Next(items.size()))];
}

// Writes all four fields, so nothing of an earlier target survives when a candidate replaces the
// entry's own.
void SetCollectTarget(BountySlotSave& slot, const BountyCollectSpec& target) {
  slot.collectType = target.collectType;
  slot.collectItemId = target.collectItemId;
  slot.collectCoreType = target.collectCoreType;
  slot.collectGemStars = target.collectGemStars;
}

}  // namespace

RandomSource& BountySystem::Rng() {
  static RandomSource rng;
  return rng;
}

void BountySystem::GenerateSlots(PlayerData& player, int rank) {
  const BountyConfig* config = ConfigManager::GetBountyConfig();
  const BountyRankPool* pool = config ? config->GetPool(rank) : nullptr;
  // The rank is recorded even with an empty board, so that EnsureFresh does not also see a change
  // of rank.
  if (!pool || pool->entries.empty()) return player.SetBountySlots({}, rank);

  std::vector<const BountyEntry*> wanted, ordinary;
  for (const BountyEntry& entry : pool->entries) (entry.isWanted ? wanted : ordinary).push_back(&entry);
  std::optional<BountySlotSave> wantedTask;
  // Decided before the fallback below, so that one wanted task at most is drawn while the pool has
  // ordinary entries.
  if (!wanted.empty() && Chance(config->wantedChance)) wantedTask = RollSlot(*config, *PickFrom(wanted), rank);
  // A pool with nothing but wanted entries fills the whole board from them.
  if (ordinary.empty()) ordinary = wanted;

  Rng().Shuffle(ordinary);
  std::vector<BountySlotSave> slots;
  const size_t ordinaryCount = wantedTask ? kSlotCount - 1 : kSlotCount;
  // Walking the shuffled list avoids repeats until it runs out: two entries A and B fill three
  // slots as A, B, A. A repeated entry is rolled anew and may differ in target, client, rarity or
  // reward.
  for (size_t i = 0; i < ordinaryCount; ++i) slots.push_back(RollSlot(*config, *ordinary[i % ordinary.size()], rank));
  // The upper bound includes the end: with two ordinary tasks the draw is 0, 1 or 2, so the wanted
  // task can take any place.
  if (wantedTask) slots.insert(slots.begin() + Next(ordinaryCount + 1), std::move(*wantedTask));
  player.SetBountySlots(std::move(slots), rank);
}

BountySlotSave BountySystem::RollSlot(const BountyConfig& config, const BountyEntry& entry, int rank) {
  BountySlotSave slot;
  slot.taskType = entry.taskType;
  slot.difficulty = entry.difficulty;
  // At least 1, since a count of 0 would make a hunt or collection finished from the start.
  slot.requiredCount = std::max(1, entry.requiredCount);
  slot.huntEnemyId = entry.huntEnemyId;
  slot.huntAnyBoss = entry.huntAnyBoss;
  slot.isWanted = entry.isWanted;
  slot.wantedName = entry.wantedName;
  SetCollectTarget(slot, {entry.collectType, entry.collectItemId, entry.collectCoreType, entry.collectGemStars});

  // Ids and levels are parallel lists, so an enemy with a blank id is left out of both. The count
  // is fixed at 1 whatever the entry says.
  if (entry.taskType == BountyTaskType::Challenge) {
    slot.requiredCount = 1;
    for (const BountyEnemyUnit& enemy : entry.challengeEnemies) {
      if (enemy.enemyId.empty()) continue;
      slot.challengeEnemyIds.push_back(enemy.enemyId);
      slot.challengeLevels.push_back(enemy.Level());
    }
  }
  if (entry.taskType == BountyTaskType::Collect && !entry.collectCandidates.empty())
    SetCollectTarget(slot, PickFrom(entry.collectCandidates));
  // Has to follow the choice of count and target, because both are written into the text here and
  // stored with the slot.
  if (!entry.flavors.empty()) {
    const BountyFlavor& flavor = PickFrom(entry.flavors);
    slot.npcName = flavor.npcName;
    slot.flavorText =
        Replace(Replace(flavor.text, "{count}", ToText(slot.requiredCount)), "{collect}", GetCollectName(slot));
  }
  slot.rare = !entry.isWanted && Chance(config.rareChance);
  // Comes last, as it reads the difficulty, rarity and wanted flag set above.
  RollReward(config, slot, rank);
  return slot;
}

void BountySystem::RollReward(const BountyConfig& config, BountySlotSave& slot, int rank) {
  const BountyRewardTier* found = config.GetRewardTier(slot.difficulty);
  const BountyRewardTier& tier = found ? *found : kFallbackTier;
  const float multiplier = slot.rare ? 2 : 1;
  // With a step of 0.1, rank 5 and 200 gold in the tier, this gives (0.1 × 5 + 1) × 200 = 300, or
  // 600 for a rare task.
  const int gold = RoundToInt(multiplier * ((config.rankRewardStep * float(rank) + 1) * float(tier.gold)));
  const int crystal = RoundToInt((multiplier * (config.crystalRankStep * float(rank) + 1)) * float(tier.crystal));

  // Wanted tasks keep this type. For the others the weights form consecutive ranges: with 50, 30
  // and 20, draws 0 to 49 mean gold, 50 to 79 crystals and the rest special. If all weights are 0,
  // neither comparison holds and the type stays special.
  slot.rewardType = BountyRewardType::Special;
  if (!slot.isWanted) {
    const int total = config.goldWeight + config.crystalWeight + config.specialWeight;
    const int draw = total > 0 ? Next(size_t(total)) : 0;
    if (draw < config.goldWeight)
      slot.rewardType = BountyRewardType::Gold;
    else if (draw < config.goldWeight + config.crystalWeight)
      slot.rewardType = BountyRewardType::Crystal;
  }
  if (slot.rewardType == BountyRewardType::Gold)
    slot.rewardGold = gold;
  else
    slot.rewardCrystal = crystal;
  if (slot.rewardType == BountyRewardType::Special) RollSpecialGoods(config, slot);
}

void BountySystem::RollSpecialGoods(const BountyConfig& config, BountySlotSave& slot) {
  // Works on a copy, so the filter does not change the config. If no goods fit the difficulty,
  // goods of any difficulty may be drawn.
  std::vector<BountySpecialGoods> candidates = config.specialGoods;
  std::erase_if(candidates, [&](const BountySpecialGoods& goods) { return goods.difficulty != slot.difficulty; });
  if (candidates.empty()) candidates = config.specialGoods;
  if (candidates.empty()) return;

  const BountySpecialGoods& goods = PickFrom(candidates);
  slot.specialGoodsType = goods.goodsType;
  slot.specialItemId = goods.itemId;
  slot.specialCoreType = goods.specialCoreType;
  // At least 1, because HasSpecialGoods ignores goods with a count of 0.
  slot.specialCount = std::max(1, goods.count);
}

}  // namespace sixfold
