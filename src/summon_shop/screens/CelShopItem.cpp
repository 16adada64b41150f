/*
 * Fills a cell from an item config and the player's counts, and makes a tap on it both select the
 * item and raise its quantity.
 */
#include "summon_shop/screens/CelShopItem.h"

#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/configs/ItemConfig.h"
#include "engine/ui/Controls.h"
#include "shell/ui/OptionalParts.h"

namespace sixfold {

void CelShopItem::Describe(Fields& fields) {
  CelCartItem::Describe(fields);
  fields("txtDesc", txtDesc)("txtStock", txtStock)("txtOwned", txtOwned)("txtCarried", txtCarried);
  fields("btnSelect", btnSelect, ".");
}

void CelShopItem::SetData(const ItemConfig& item, int unitPrice, int stock, std::function<void()> onSelect,
                          QtyChanged onQtyChanged, CanIncrease canIncrease) {
  // Comes first because it sets the id that the warehouse and backpack counts below look up.
  SetCartEntry(item.itemId, stock, std::move(onQtyChanged), std::move(canIncrease));
  ShowPicture(imgIcon, item.icon.Get());
  ShowText(txtName, item.itemName);
  ShowText(txtPrice, ToText(unitPrice));
  ShowText(txtDesc, item.description);
  const PlayerData& player = DataManager::GetPlayerData();
  ShowText(txtOwned, Format("持有 {0}", player.GetWarehouseCount(id)));
  ShowText(txtCarried, Format("背包 {0}", player.GetBackpackCount(id)));
  ShowText(txtStock, ToText(stock));
  // Hides the label for kUnlimited, which would otherwise read as a stock of 2147483647.
  Show(txtStock, stock != kUnlimited);
  // Selecting comes before the increase, so it happens even when the quantity is already at its
  // limit.
  Bind(btnSelect.Get(), [this, onSelect = std::move(onSelect)] {
    if (onSelect) onSelect();
    Increase();
  });
}

}  // namespace sixfold
