/*
 * Shows the warehouse and, in Transfer mode, the backpack beside it, and moves pieces between the
 * two. SetMode switches the parts on or off and ends in Refresh, which rebuilds the lists from
 * PlayerData. Each cell passes its taps to the handler its list was built with, and a move that
 * succeeds marks the save dirty and refreshes again.
 */
#include "roster/screens/PnlWarehouse.h"

#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "explore/screens/CelItem.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"

namespace sixfold {

void PnlWarehouse::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgShelf", imgShelf)("warehouseContainer", warehouseContainer)("backpackPanel", backpackPanel);
  fields("backpackContainer", backpackContainer)("txtCapacity", txtCapacity)("txtTransfer", txtTransfer);
  fields("txtWarehouseEmpty", txtWarehouseEmpty)("txtBackpackEmpty", txtBackpackEmpty);
  fields.On<&PnlWarehouse::OnBtnTransferClick>().On<&PnlWarehouse::OnBtnCloseClick>();
}

void PnlWarehouse::SetMode(Mode newMode) {
  mode = newMode;
  imgShelf->SetActive(mode == Mode::Preview);
  backpackPanel->SetActive(mode == Mode::Transfer);
  // The label names what the next tap on the button will do, not the current mode.
  txtTransfer->SetText(mode == Mode::Transfer ? "收起背包" : "整理背包");
  Refresh();
}

void PnlWarehouse::Refresh() {
  const PlayerData& player = DataManager::GetPlayerData();
  RefreshList(warehouseContainer.Get(), player.GetWarehouseItems(), txtWarehouseEmpty.Get(),
              &PnlWarehouse::OnWarehouseItemClick);
  // The backpack is hidden in Preview, so its list and capacity are left alone; SetMode refreshes
  // them when Transfer begins.
  if (mode != Mode::Transfer) return;
  RefreshList(backpackContainer.Get(), player.GetBackpackItems(), txtBackpackEmpty.Get(),
              &PnlWarehouse::OnBackpackItemClick);
  txtCapacity->SetText(Format("{0} / {1}", player.GetBackpackKindCount(), player.BackpackCapacity()));
}

void PnlWarehouse::RefreshList(Node* container, const ItemCounts& items, Node* emptyHint, ItemHandler onClick) {
  emptyHint->SetActive(items.Size() == 0);
  using Stack = std::pair<const ItemConfig*, int>;
  std::vector<Stack> stacks;
  // An item without a config gets no cell.
  for (const auto& [itemId, count] : items)
    if (const ItemConfig* config = ConfigManager::FindItemConfig(itemId)) stacks.emplace_back(config, count);
  RebuildList<CelItem>(container, std::move(stacks), [this, onClick](CelItem& cell, const Stack& stack) {
    // The cell's node travels with the id, because the item tip is shown for that node.
    cell.SetData(stack.first, stack.second, [this, onClick, node = Ref<Node>(&cell.GetNode())](const std::string& id) {
      (this->*onClick)(id, node.Get());
    });
  });
}

void PnlWarehouse::ShowItemDetail(const std::string& itemId, Node* cell) { UIManager::ShowItemTip(itemId, cell); }

void PnlWarehouse::OnWarehouseItemClick(const std::string& itemId, Node* cell) {
  for (CelItem* item : warehouseContainer->GetAllBelow<CelItem>()) item->SetHighlight(item->ItemId() == itemId);
  if (mode == Mode::Preview) return ShowItemDetail(itemId, cell);

  PlayerData& player = DataManager::GetPlayerData();
  if (player.MoveWarehouseToBackpack(itemId, 1) > 0) {
    SaveManager::MarkDirty();
    return Refresh();
  }
  // Nothing was moved, and this picks the reason to show. A kind already carried needs no further
  // place, while a new kind needs a free one. With 20 of 20 kinds in the backpack, a carried item
  // gives the first message and a new one the second.
  const bool hasPlace =
      player.GetBackpackCount(itemId) > 0 || player.GetBackpackKindCount() < player.BackpackCapacity();
  UIManager::TellMe(hasPlace ? "不能携带更多了" : "背包已满");
}

void PnlWarehouse::OnBackpackItemClick(const std::string& itemId, Node*) {
  // When nothing moves, the save and both lists stay untouched.
  if (DataManager::GetPlayerData().MoveBackpackToWarehouse(itemId, 1) <= 0) return;
  SaveManager::MarkDirty();
  Refresh();
}

void PnlWarehouse::OnBtnTransferClick() {
  PlayClickSound();
  AudioManager::PlayBagSound();
  // The tip goes first, since SetMode rebuilds the cells it was shown for.
  UIManager::HideItemTip();
  SetMode(mode == Mode::Preview ? Mode::Transfer : Mode::Preview);
}

void PnlWarehouse::OnBtnCloseClick() {
  PlayClickSound();
  UIManager::HideItemTip();
  Close();
}

}  // namespace sixfold
