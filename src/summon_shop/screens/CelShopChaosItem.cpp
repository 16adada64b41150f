/*
 * Fills a cart cell from one shop entry. The goods id becomes the cart key and there is no upper
 * limit, so canIncrease alone holds the quantity back. The entry's own name and picture come
 * first, with the item config as the fallback.
 */
#include "summon_shop/screens/CelShopChaosItem.h"

#include "data/ConfigManager.h"
#include "data/configs/ChaosShopConfig.h"
#include "data/configs/ItemConfig.h"
#include "shell/ui/OptionalParts.h"

namespace sixfold {
namespace {

constexpr const char* kCrystalIconPath = "Assets/Sprites/UI/Item/Item_Crystal.png";
constexpr const char* kChaosCrystalIconPath = "Assets/Sprites/UI/Item/Item_ChaosCrystal.png";

}  // namespace

void CelShopChaosItem::Describe(Fields& fields) {
  CelCartItem::Describe(fields);
  fields("imgPriceIcon", imgPriceIcon);
}

void CelShopChaosItem::SetData(const ChaosShopEntry& entry, QtyChanged onQtyChanged, CanIncrease canIncrease) {
  SetCartEntry(entry.GoodsId(), kUnlimited, std::move(onQtyChanged), std::move(canIncrease));
  // Stays null for goods that are not items, which then have only the entry's texts and picture.
  const ItemConfig* item =
      entry.goodsType == ChaosGoodsType::Item ? ConfigManager::FindItemConfig(entry.itemId) : nullptr;
  ShowText(txtName, item && entry.goodsName.empty() ? item->itemName : entry.goodsName);
  ShowText(txtPrice, ToText(entry.price));
  ShowPicture(imgPriceIcon, entry.useCrystal ? kCrystalIconPath : kChaosCrystalIconPath);
  if (!ShowPicture(imgIcon, entry.iconPath) && item) ShowPicture(imgIcon, item->icon.Get());
}

}  // namespace sixfold
