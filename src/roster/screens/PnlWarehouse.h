#pragma once
#include <string>

#include "engine/core/OrderedMap.h"
#include "engine/ui/Graphic.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

// The items in the warehouse. In Preview a tap describes one; in Transfer the backpack shows too, and a tap moves one
// piece across.
class PnlWarehouse : public UIBase {
 public:
  enum class Mode { Preview, Transfer };
  void Open() { SetMode(Mode::Preview); }
  void OpenTransfer() { SetMode(Mode::Transfer); }
  void ShowItemDetail(const std::string& itemId, Node* cell);
  void OnBtnTransferClick();
  void OnBtnCloseClick();
  void Describe(Fields& fields) override;

 private:
  using ItemHandler = void (PnlWarehouse::*)(const std::string& itemId, Node* cell);
  void SetMode(Mode newMode);
  void Refresh();
  void RefreshList(Node* container, const OrderedMap<std::string, int>& items, Node* emptyHint, ItemHandler onClick);
  void OnWarehouseItemClick(const std::string& itemId, Node* cell);
  void OnBackpackItemClick(const std::string& itemId, Node* cell);

  Ref<Node> imgShelf, warehouseContainer, backpackPanel, backpackContainer;
  Ref<Text> txtCapacity, txtTransfer;
  Ref<Node> txtWarehouseEmpty, txtBackpackEmpty;
  Mode mode = Mode::Preview;
};

}  // namespace sixfold
