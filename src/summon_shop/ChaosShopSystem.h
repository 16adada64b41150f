// Buying in the chaos shop, with chaos crystals, crystals or both. A cart holds quantities by the goods' id.
#pragma once
#include <string>
#include <string_view>

#include "data/PlayerData.h"

namespace sixfold {

struct ChaosShopEntry;

class ChaosShopSystem {
 public:
  static bool IsListed(const ChaosShopEntry& goods);
  static const ChaosShopEntry* FindGoods(std::string_view goodsId);  // null if no listed goods have that id
  static int GetCartCost(const ItemCounts& cart, bool crystal);      // in crystals, or else in chaos crystals

  // These return the refusal for the player, empty on success.
  static std::string CheckBalance(int chaosCost, int crystalCost);
  static std::string Buy(const ItemCounts& cart);
};

}  // namespace sixfold
