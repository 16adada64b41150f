#pragma once
#include "data/PlayerData.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class Button;
class Text;
struct ItemConfig;

// The gold shop: it fills a cart, then buys it into the warehouse or sells it from there.
class PnlShop : public UIBase {
 public:
  enum class Mode { Buy, Sell };

  void Open(Mode first = Mode::Buy) { SwitchMode(first); }
  void SwitchMode(Mode target);
  void OnBtnBuyModeClick();
  void OnBtnSellModeClick();
  void OnBtnConfirmClick();
  void OnBtnCloseClick();
  void Describe(Fields& fields) override;

 private:
  struct Offer {
    const ItemConfig* item;
    int unitPrice, stock;
  };
  static std::vector<Offer> BuildBuyList();
  static std::vector<Offer> BuildSellList();
  Task<> RefreshSafe();
  Task<> Refresh();
  void UpdateGold();
  void UpdateTotal();
  bool CanBuyMore(const std::string& itemId) const;
  void OnQtyChanged(const std::string& itemId, int qty);

  Ref<Node> itemContainer, txtEmpty, imgBuySelected, imgSellSelected;
  Ref<Text> txtGold, txtTotal;
  Ref<Button> btnConfirm;
  Mode mode = Mode::Buy;
  ItemCounts cart;  // only quantities above 0
};

}  // namespace sixfold
