/*
 * Prices a cart of chaos shop goods and delivers it. GetCartCost and Buy both look up ids through
 * FindGoods, which passes over entries that IsListed refuses, so an id not for sale costs nothing
 * and delivers nothing. Buy totals both currencies, checks them, pays, grants the goods and marks
 * the save dirty, in that order.
 */
#include "summon_shop/ChaosShopSystem.h"

#include <ranges>

#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/LootEntry.h"
#include "data/SaveManager.h"
#include "data/configs/ChaosShopConfig.h"
#include "engine/core/Log.h"

namespace sixfold {

bool ChaosShopSystem::IsListed(const ChaosShopEntry& goods) {
  if (goods.goodsType == ChaosGoodsType::BossCore) {
    Log::Warning("[ChaosShop] BossCore goods are not listed: an entry cannot name the core to deliver");
    return false;
  }
  // A price of 0 means not for sale, not free.
  return goods.price >= 1 && goods.count >= 1 && !goods.GoodsId().empty();
}

// Of two entries with one id, the later one counts.
const ChaosShopEntry* ChaosShopSystem::FindGoods(std::string_view goodsId) {
  if (const ChaosShopConfig* shop = ConfigManager::GetChaosShopConfig())
    for (const ChaosShopEntry& goods : std::views::reverse(shop->goods))
      if (goods.GoodsId() == goodsId && IsListed(goods)) return &goods;
  return nullptr;
}

int ChaosShopSystem::GetCartCost(const ItemCounts& cart, bool crystal) {
  // Saturating sums keep a huge quantity from wrapping round to a small or negative cost.
  int cost = 0;
  for (const auto& [goodsId, qty] : cart)
    if (const ChaosShopEntry* goods = FindGoods(goodsId); goods && goods->useCrystal == crystal)
      cost = AddSaturated(cost, MultiplySaturated(goods->price, qty));
  return cost;
}

std::string ChaosShopSystem::CheckBalance(int chaosCost, int crystalCost) {
  if (Player().ChaosCrystal() < chaosCost) return "混沌水晶不足";
  return Player().Crystal() < crystalCost ? "水晶不足" : "";
}

// Both balances are checked before the first payment, so that a purchase is never half paid.
std::string ChaosShopSystem::Buy(const ItemCounts& cart) {
  const int chaosCost = GetCartCost(cart, false), crystalCost = GetCartCost(cart, true);
  if (std::string refusal = CheckBalance(chaosCost, crystalCost); !refusal.empty()) return refusal;
  Player().SpendChaosCrystal(chaosCost);
  Player().SpendCrystal(crystalCost);
  // The count is per unit bought: goods with count 10 and quantity 3 grant 30.
  for (const auto& [goodsId, qty] : cart)
    if (const ChaosShopEntry* goods = FindGoods(goodsId))
      Player().Grant(LootEntry::Goods(goods->goodsType, goods->itemId, {}, MultiplySaturated(goods->count, qty)));
  SaveManager::MarkDirty();
  return {};
}

}  // namespace sixfold
