/*
 * Moves items, boss cores and currencies in and out of the player's stores, and prices shop carts.
 * Warehouse and backpack are both maps from item id to count, changed through Put and Take; the
 * backpack is also bound by stack size and number of kinds, which GetBackpackAcceptable works out.
 * Grant routes a reward to the store or balance for its type. Buying and selling work on the
 * warehouse, and total the cart before gold or goods change hands.
 */
#include "data/ConfigManager.h"
#include "data/LootEntry.h"
#include "data/PlayerData.h"
#include "data/configs/ItemConfig.h"

namespace sixfold {
namespace {

int Held(const ItemCounts& store, std::string_view itemId) { return store.Get(itemId); }

// Expects a positive count, which the callers check; the sum goes through AddSaturated because
// stacks here have no upper limit of their own.
void Put(ItemCounts& store, std::string_view itemId, int count) {
  int& held = store[std::string(itemId)];
  held = AddSaturated(held, count);
}

// All or nothing: too few held, or a count of zero or less, changes nothing and returns false.
bool Take(ItemCounts& store, std::string_view itemId, int count) {
  int* held = store.Find(itemId);
  if (count <= 0 || !held || *held < count) return false;
  *held -= count;
  // An entry left at 0 would still answer Contains in GetBackpackAcceptable, and so get past the
  // check for a free kind.
  if (*held == 0) store.Remove(itemId);
  return true;
}

template <class Price>
int Sum(const ItemCounts& cart, Price price) {
  // A count times a price can exceed 32 bits, so it is worked out in 64, and each partial sum is
  // saturated so that a long cart can't build up past the final cast.
  int64_t sum = 0;
  for (const auto& [itemId, count] : cart)
    if (count > 0) sum = Saturate(sum + int64_t(count) * price(itemId));
  return int(sum);
}

}  // namespace

void PlayerData::AddToWarehouse(std::string_view itemId, int count) {
  if (count > 0 && !itemId.empty()) Put(warehouse, itemId, count);
}

bool PlayerData::ConsumeWarehouseItem(std::string_view itemId, int count) { return Take(warehouse, itemId, count); }
bool PlayerData::ConsumeBackpackItem(std::string_view itemId, int count) { return Take(backpack, itemId, count); }

int PlayerData::GetBackpackAcceptable(std::string_view itemId, int count) const {
  const ItemConfig* config = ConfigManager::FindItemConfig(itemId);
  if (count <= 0 || !config) return 0;
  // Only a new kind needs a free place; topping up a held stack works in a full backpack.
  if (!backpack.Contains(itemId) && GetBackpackKindCount() >= backpackCapacity) return 0;
  // With maxStack 99 and 95 held, a count of 10 gives 4 and a count of 2 gives 2. A stack already
  // over its limit gives 0. The early return above keeps count positive, as clamp needs its upper
  // bound not below its lower.
  return std::clamp(config->maxStack - Held(backpack, itemId), 0, count);
}

bool PlayerData::TryAddToBackpack(std::string_view itemId, int count) {
  if (!CanAddToBackpack(itemId, count)) return false;
  if (count > 0) Put(backpack, itemId, count);
  return true;
}

ItemCounts PlayerData::MergePositiveItemCounts(const ItemCounts& items) {
  ItemCounts merged;
  for (const auto& [itemId, count] : items)
    if (!itemId.empty() && count > 0) Put(merged, itemId, count);
  return merged;
}

// With room for 4 of 10, 4 go to the backpack, 6 to the warehouse, and the result is true. An item
// without a config has no room, so all of it goes to the warehouse. The loop runs over a merged
// copy, so changing the stores can't disturb it.
bool PlayerData::AddAllToBackpackOverflowWarehouse(const ItemCounts& items) {
  bool overflowed = false;
  for (const auto& [itemId, count] : MergePositiveItemCounts(items)) {
    const int fits = GetBackpackAcceptable(itemId, count);
    if (fits > 0) Put(backpack, itemId, fits);
    AddToWarehouse(itemId, count - fits);
    overflowed |= fits < count;
  }
  return overflowed;
}

int PlayerData::MoveWarehouseToBackpack(std::string_view itemId, int count) {
  // Bounded by the request, the stock and the room, so the Take below can't fall short.
  const int moved = GetBackpackAcceptable(itemId, std::min(count, Held(warehouse, itemId)));
  if (moved <= 0) return 0;
  Take(warehouse, itemId, moved);
  Put(backpack, itemId, moved);
  return moved;
}

int PlayerData::MoveBackpackToWarehouse(std::string_view itemId, int count) {
  const int moved = std::min(count, Held(backpack, itemId));
  // Take also turns away a move of zero or less, which covers an item not held and a bad count.
  if (!Take(backpack, itemId, moved)) return 0;
  AddToWarehouse(itemId, moved);
  return moved;
}

void PlayerData::AddBossCore(CoreType type, int amount) {
  if (amount > 0) Add(bossCores[type], amount);
}

bool PlayerData::SpendBossCore(CoreType type, int amount) {
  // Nothing to pay counts as paid, even for a core type never held.
  if (amount <= 0) return true;
  int* held = bossCores.Find(type);
  return held && Spend(*held, amount);
}

void PlayerData::Grant(const LootEntry& reward) {
  static constexpr std::pair<LootType, int PlayerData::*> kBalances[] = {
      {LootType::Gold, &PlayerData::gold},
      {LootType::Crystal, &PlayerData::crystal},
      {LootType::ChaosCrystal, &PlayerData::chaosCrystal},
      {LootType::SweepTicket, &PlayerData::sweepTicket},
      {LootType::IdleTicket, &PlayerData::idleTicket},
      {LootType::DemonBlood, &PlayerData::demonBlood},
      {LootType::ChaosEssence, &PlayerData::chaosEssence},
      {LootType::EssenceRefundStone, &PlayerData::essenceRefundStone}};
  // Items and boss cores need an id or a core type besides the count, so they are handled before
  // the table of plain balances. A new loot type needs a branch here or a row above, or it ends in
  // the throw.
  if (reward.Type == LootType::Item) return AddToWarehouse(reward.Id, reward.Count);
  if (reward.Type == LootType::BossCore) return AddBossCore(reward.GetCoreType(), reward.Count);
  for (const auto& [type, balance] : kBalances)
    if (type == reward.Type) return Add(this->*balance, reward.Count);
  throw std::invalid_argument(Format("PlayerData::Grant: {0}", ToName(reward.Type)));
}

int PlayerData::GetSellPrice(std::string_view itemId) {
  const ItemConfig* config = ConfigManager::FindItemConfig(itemId);
  if (!config) return 0;
  // A set sell price wins. Otherwise it is derived from the buying price, with a floor of 1 so
  // that a known item is never worth nothing.
  return config->sellPrice > 0 ? config->sellPrice : std::max(1, ToInt(float(config->price) * kSellRate));
}

int PlayerData::GetBuyCost(const ItemCounts& cart) {
  return Sum(cart, [](const std::string& itemId) {
    const ItemConfig* config = ConfigManager::FindItemConfig(itemId);
    return config ? config->price : 0;
  });
}

int PlayerData::GetSellGain(const ItemCounts& cart) { return Sum(cart, GetSellPrice); }

bool PlayerData::BuyItems(const ItemCounts& cart) {
  const int cost = GetBuyCost(cart);
  // A cart that costs nothing is refused, and goods are added only once the gold is spent.
  if (cost <= 0 || !SpendGold(cost)) return false;
  for (const auto& [itemId, count] : cart) AddToWarehouse(itemId, count);
  return true;
}

bool PlayerData::SellItems(const ItemCounts& cart) {
  // Every line is checked before the first Take, so a shortage in the last one can't leave the
  // cart half sold.
  for (const auto& [itemId, count] : cart)
    if (count > Held(warehouse, itemId)) return false;
  const int gain = GetSellGain(cart);
  if (gain <= 0) return false;
  for (const auto& [itemId, count] : cart) Take(warehouse, itemId, count);
  AddGold(gain);
  return true;
}

}  // namespace sixfold
