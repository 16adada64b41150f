/*
 * Runs buying and selling over one list and one cart. Opening, switching mode and a completed
 * confirm all lead to Refresh, which empties the cart and rebuilds the cells for the current mode.
 * A cell asks for permission before it raises a quantity and reports the new value to
 * OnQtyChanged, which updates the cart and the total. Confirming hands the cart to PlayerData and
 * marks the save dirty on success.
 */
#include "summon_shop/screens/PnlShop.h"

#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/SaveManager.h"
#include "data/configs/ItemConfig.h"
#include "engine/ui/Controls.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/ui/OptionalParts.h"
#include "summon_shop/screens/CelShopItem.h"

namespace sixfold {

void PnlShop::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("itemContainer", itemContainer)("txtEmpty", txtEmpty)("txtGold", txtGold)("txtTotal", txtTotal);
  fields("imgBuySelected", imgBuySelected)("imgSellSelected", imgSellSelected)("btnConfirm", btnConfirm);
  fields.On<&PnlShop::OnBtnBuyModeClick>().On<&PnlShop::OnBtnSellModeClick>();
  fields.On<&PnlShop::OnBtnConfirmClick>().On<&PnlShop::OnBtnCloseClick>();
}

void PnlShop::SwitchMode(Mode target) {
  // Set before the refresh, which reads it to choose the list, the prices and the total's text.
  mode = target;
  Show(imgBuySelected, mode == Mode::Buy);
  Show(imgSellSelected, mode == Mode::Sell);
  UIManager::HideItemTip();
  RefreshSafe();
}

void PnlShop::OnBtnBuyModeClick() {
  PlayClickSound();
  SwitchMode(Mode::Buy);
}

void PnlShop::OnBtnSellModeClick() {
  PlayClickSound();
  SwitchMode(Mode::Sell);
}

// --- The list

std::vector<PnlShop::Offer> PnlShop::BuildBuyList() {
  std::vector<Offer> offers;
  for (const ItemConfig* item : ConfigManager::GetAllItemConfigs())
    if (item->shopAvailable) offers.push_back({item, item->price, CelCartItem::kUnlimited});
  return offers;
}

// The stock is the count in the warehouse, so a cell cannot offer more than the player holds. Ids
// without a config are left out.
std::vector<PnlShop::Offer> PnlShop::BuildSellList() {
  std::vector<Offer> offers;
  for (const auto& [itemId, count] : DataManager::GetPlayerData().GetWarehouseItems())
    if (const ItemConfig* item = ConfigManager::FindItemConfig(itemId))
      offers.push_back({item, PlayerData::GetSellPrice(itemId), count});
  return offers;
}

// The callers do not await this task, so an exception has to be caught and logged here.
Task<> PnlShop::RefreshSafe() {
  try {
    co_await Refresh();
  } catch (const std::exception& error) {
    Log::Error(Format("[PnlShop] 刷新失败：{0}", error.what()));
  }
}

Task<> PnlShop::Refresh() {
  // New cells start at 0 without telling the panel, so the cart has to start empty to agree with
  // them.
  cart.Clear();
  if (!itemContainer) co_return Log::Error("[PnlShop] itemContainer 为空，无法显示道具列表");
  const bool selling = mode == Mode::Sell;
  Show(txtEmpty,
       selling ? DataManager::GetPlayerData().GetWarehouseItems().Empty() : ConfigManager::GetAllItemConfigs().empty());
  // Selling lets every increase pass, as the stock already caps it. Buying has no stock limit and
  // asks CanBuyMore.
  const auto fill = [this, selling](CelShopItem& cell, const Offer& offer) {
    cell.SetData(
        *offer.item, offer.unitPrice, offer.stock,
        [item = offer.item, anchor = Ref<Node>(&cell.GetNode())] {
          UIManager::ShowItemTip(item->itemId, anchor.Get());
        },
        [this](const std::string& itemId, int qty) { OnQtyChanged(itemId, qty); },
        [this, selling](const std::string& itemId) { return selling || CanBuyMore(itemId); });
  };
  if (!co_await RebuildList<CelShopItem>(itemContainer, selling ? BuildSellList() : BuildBuyList(), fill)) co_return;
  UpdateGold();
  UpdateTotal();
}

void PnlShop::UpdateGold() { ShowText(txtGold, Format("金币: {0}", DataManager::GetPlayerData().Gold())); }

// --- The cart

void PnlShop::UpdateTotal() {
  ShowText(txtTotal, mode == Mode::Sell ? Format("收益: {0}", PlayerData::GetSellGain(cart))
                                        : Format("花费: {0}", PlayerData::GetBuyCost(cart)));
  if (btnConfirm) btnConfirm->SetDull(cart.Empty());
}

bool PnlShop::CanBuyMore(const std::string& itemId) const {
  // The cart does not hold the extra item yet, so its price is added. With 100 gold, a cart of 90
  // and a price of 20, the cost is 110 and the tap is refused. A plain sum that overflowed could
  // turn negative and pass.
  const int cost = AddSaturated(PlayerData::GetBuyCost(cart), ConfigManager::GetItemConfig(itemId).price);
  if (DataManager::GetPlayerData().Gold() >= cost) return true;
  UIManager::TellMe("金币不足");
  return false;
}

void PnlShop::OnQtyChanged(const std::string& itemId, int qty) {
  CelCartItem::PutInto(cart, itemId, qty);
  UpdateTotal();
}

void PnlShop::OnBtnConfirmClick() {
  PlayClickSound();
  if (cart.Empty()) return UIManager::TellMe("尚未选择道具");
  PlayerData& player = DataManager::GetPlayerData();
  if (mode == Mode::Sell) {
    if (player.SellItems(cart)) {
      // The gain is worked out from the cart, so this has to come before the refresh that empties
      // it.
      UIManager::TellMe(Format("出售成功，获得 {0}", PlayerData::GetSellGain(cart)));
      AudioManager::PlaySellSound();
      SaveManager::MarkDirty();
    }
  } else {
    const int cost = PlayerData::GetBuyCost(cart);
    // The gold was tested at each increase but may have changed since. This return keeps the cart,
    // so the player can lower a quantity.
    if (player.Gold() < cost) return UIManager::TellMe("金币不足");
    if (player.BuyItems(cart)) {
      UIManager::TellMe(Format("购买成功，花费 {0}", cost));
      AudioManager::PlayBuySound();
      SaveManager::MarkDirty();
    }
  }
  UIManager::HideItemTip();
  RefreshSafe();
}

void PnlShop::OnBtnCloseClick() {
  PlayClickSound();
  // The tip is shown through UIManager, so it is taken down here before the panel closes.
  UIManager::HideItemTip();
  Close();
}

}  // namespace sixfold
