/*
 * Declares a shop screen that gathers chosen quantities in one cart and works out its costs from
 * that cart, so that the totals have no separate count to keep in step.
 */
#pragma once
#include "summon_shop/ChaosShopSystem.h"
#include "summon_shop/screens/StagePanel.h"

namespace sixfold {

class Button;
class Text;
class VideoSurface;

// The chaos shop: one cart of goods, paid in chaos crystals and crystals.
class PnlShopChaos : public StagePanel {
 public:
  PnlShopChaos() : StagePanel(2100) {}
  void Open();
  void OnBtnConfirmClick();
  void OnBtnCloseClick();
  void Describe(Fields& fields) override;

 private:
  Task<> RefreshSafe();
  Task<> Refresh();
  void RefreshBalance();
  void RefreshTotal();
  // Both currencies are summed from the same cart; the flag picks which one.
  int GetCartCost(bool crystal) const { return ChaosShopSystem::GetCartCost(cart, crystal); }
  bool CanBuyMore(const std::string& goodsId) const;
  void OnQtyChanged(const std::string& goodsId, int qty);
  void ExecutePurchase();

  Ref<VideoSurface> rawBgVideo;
  Ref<Text> txtChaosCrystal, txtCrystal, txtTotal;
  Ref<Node> goodsContainer;
  Ref<Button> btnConfirm;
  std::string bgVideoPath = kChaosBackdropVideo;
  ItemCounts cart;  // only quantities above 0
  // Stays white until it is assigned.
  Color totalNormalColor = kWhite;
};

}  // namespace sixfold
