/*
 * Sells goods for two currencies from a single cart. Open starts the entrance, the video and the
 * first refresh; Refresh empties the cart, lists the goods and draws balances and total. Cells ask
 * CanBuyMore before an increase and report to OnQtyChanged afterwards. Confirming checks both
 * costs and asks the player, and only then does ExecutePurchase pass the cart to ChaosShopSystem,
 * which can still refuse.
 */
#include "summon_shop/screens/PnlShopChaos.h"

#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/GameColors.h"
#include "data/configs/ChaosShopConfig.h"
#include "engine/ui/Controls.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/screens/RecCommon.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/VideoSurface.h"
#include "summon_shop/ChaosShopSystem.h"
#include "summon_shop/screens/CelShopChaosItem.h"

namespace sixfold {
namespace {

// Shows a toast when the player cannot.
bool CanPay(int chaosCost, int crystalCost) {
  // An empty text means the costs can be paid; otherwise the text is the message to show.
  const std::string refusal = ChaosShopSystem::CheckBalance(chaosCost, crystalCost);
  if (!refusal.empty()) UIManager::TellMe(refusal);
  return refusal.empty();
}

std::string BuildTotalText(int chaosCost, int crystalCost) {
  // An empty cart has both costs at 0 and ends here, so it reads as 0 chaos crystals.
  if (crystalCost <= 0) return Format("花费: {0}混沌水晶", chaosCost);
  if (chaosCost <= 0) return Format("花费: {0}水晶", crystalCost);
  return Format("花费: {0}混沌水晶\n+ {1}水晶", chaosCost, crystalCost);
}

std::string BuildConfirmMessage(int chaosCost, int crystalCost) {
  if (crystalCost <= 0) return Format("消耗 {0} 混沌水晶购买所选商品，确定吗？", chaosCost);
  if (chaosCost <= 0) return Format("消耗 {0} 水晶购买所选商品，确定吗？", crystalCost);
  return Format("消耗 {0} 混沌水晶 + {1} 水晶购买所选商品，确定吗？", chaosCost, crystalCost);
}

}  // namespace

void PnlShopChaos::Describe(Fields& fields) {
  StagePanel::Describe(fields);
  fields("rawBgVideo", rawBgVideo)("txtChaosCrystal", txtChaosCrystal)("txtCrystal", txtCrystal);
  fields("goodsContainer", goodsContainer)("txtTotal", txtTotal)("btnConfirm", btnConfirm)("bgVideoPath", bgVideoPath);
  fields.On<&PnlShopChaos::OnBtnConfirmClick>().On<&PnlShopChaos::OnBtnCloseClick>();
}

void PnlShopChaos::Open() {
  // Kept before the first refresh, since RefreshTotal may paint the label in the lack colour and
  // needs this one to return to.
  if (txtTotal) totalNormalColor = txtTotal->GetColor();
  FitStage();
  PlayEntrance();
  if (rawBgVideo && !bgVideoPath.empty())
    Run(rawBgVideo->PlayLoop(bgVideoPath, videoFadeDuration, "[PnlShopChaos] 背景视频准备超时："));
  RefreshSafe();
  // The daily update redraws only balances and total, so the goods and the cart stay as the player
  // left them.
  Run(RefreshEachDay([this] {
    RefreshBalance();
    RefreshTotal();
  }));
}

// --- The list

Task<> PnlShopChaos::RefreshSafe() {
  // Open and ExecutePurchase drop the task, so a failure would go unreported if it were not logged
  // here.
  try {
    co_await Refresh();
  } catch (const std::exception& error) {
    Log::Error(Format("[PnlShopChaos] 刷新失败：{0}", error.what()));
  }
}

Task<> PnlShopChaos::Refresh() {
  if (!goodsContainer) co_return Log::Error("[PnlShopChaos] goodsContainer 为空，无法显示商品列表");
  cart.Clear();
  std::vector<ChaosShopEntry> goods;
  // A copy, because the filter below removes entries and the config has to stay whole.
  if (const ChaosShopConfig* shop = ConfigManager::GetChaosShopConfig()) goods = shop->goods;
  if (goods.empty()) UIManager::TellMe("商店暂无商品");
  std::erase_if(goods, std::not_fn(ChaosShopSystem::IsListed));
  const auto fill = [this](CelShopChaosItem& cell, const ChaosShopEntry& entry) {
    cell.SetData(
        entry, [this](const std::string& goodsId, int qty) { OnQtyChanged(goodsId, qty); },
        [this](const std::string& goodsId) { return CanBuyMore(goodsId); });
  };
  if (!co_await RebuildList<CelShopChaosItem>(goodsContainer, std::move(goods), fill)) co_return;
  RefreshBalance();
  RefreshTotal();
}

void PnlShopChaos::RefreshBalance() {
  ShowText(txtChaosCrystal, ToText(Player().ChaosCrystal()));
  ShowText(txtCrystal, ToText(Player().Crystal()));
}

// --- The cart

bool PnlShopChaos::CanBuyMore(const std::string& goodsId) const {
  const ChaosShopEntry* entry = ChaosShopSystem::FindGoods(goodsId);
  // Goods that cannot be found are refused without a toast.
  if (!entry) return false;
  // Only the part of the cart in the same currency counts. With 30 crystals, 20 of them in the
  // cart and a price of 15, the cost is 35 and the tap is refused, however many chaos crystals
  // there are.
  const int cost = AddSaturated(GetCartCost(entry->useCrystal), entry->price);
  return entry->useCrystal ? CanPay(0, cost) : CanPay(cost, 0);
}

void PnlShopChaos::OnQtyChanged(const std::string& goodsId, int qty) {
  CelCartItem::PutInto(cart, goodsId, qty);
  RefreshTotal();
}

void PnlShopChaos::RefreshTotal() {
  // Done before the label is tested, so the button follows the cart even without a total.
  if (btnConfirm) btnConfirm->SetDull(cart.Empty());
  if (!txtTotal) return;
  const int chaosCost = GetCartCost(false), crystalCost = GetCartCost(true);
  txtTotal->SetText(BuildTotalText(chaosCost, crystalCost));
  // CheckBalance is asked directly because CanPay would show a toast at each redraw.
  const bool canPay = ChaosShopSystem::CheckBalance(chaosCost, crystalCost).empty();
  txtTotal->SetColor(canPay ? totalNormalColor : GameColors::Lack);
}

// --- Buying

void PnlShopChaos::OnBtnConfirmClick() {
  PlayClickSound();
  if (cart.Empty()) return UIManager::TellMe("尚未选择道具");
  const int chaosCost = GetCartCost(false), crystalCost = GetCartCost(true);
  if (!CanPay(chaosCost, crystalCost)) return;
  // The costs in the message are those of this moment; the purchase itself works from the cart
  // when the player agrees.
  RecCommon::Confirm({BuildConfirmMessage(chaosCost, crystalCost), this}, [this] { ExecutePurchase(); });
}

void PnlShopChaos::ExecutePurchase() {
  // A refusal leaves the cart and the list as they are, so the choice can be changed. Success goes
  // on to the refresh, which empties the cart and shows the new balances.
  if (const std::string refusal = ChaosShopSystem::Buy(cart); !refusal.empty()) return UIManager::TellMe(refusal);
  UIManager::TellMe("购买成功");
  AudioManager::PlayBuySound();
  RefreshSafe();
}

void PnlShopChaos::OnBtnCloseClick() {
  PlayClickSound();
  Close();
}

}  // namespace sixfold
