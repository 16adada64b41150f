#include "summon_shop/screens/PnlShopChaos.h"

#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/GameColors.h"
#include "data/SaveManager.h"
#include "engine/ui/Controls.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/screens/RecCommon.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/VideoSurface.h"
#include "summon_shop/screens/CelShopChaosItem.h"

namespace sixfold {
namespace {

bool IsListed(const ChaosShopEntry& entry) {
  if (entry.goodsType == ChaosGoodsType::BossCore) {
    Log::Warning("[PnlShopChaos] BossCore goods are not listed: an entry cannot name the core to deliver");
    return false;
  }
  return entry.price >= 1 && entry.count >= 1 && !entry.GoodsId().empty();
}

// Shows a toast when the player cannot.
bool CanPay(int chaosCost, int crystalCost) {
  const bool lacksChaos = Player().ChaosCrystal() < chaosCost, lacksCrystal = Player().Crystal() < crystalCost;
  if (lacksChaos || lacksCrystal) UIManager::TellMe(lacksChaos ? "混沌水晶不足" : "水晶不足");
  return !lacksChaos && !lacksCrystal;
}

std::string BuildTotalText(int chaosCost, int crystalCost) {
  if (crystalCost <= 0) return Format("花费: {0}混沌水晶", chaosCost);
  if (chaosCost <= 0) return Format("花费: {0}水晶", crystalCost);
  return Format("花费: {0}混沌水晶\n+ {1}水晶", chaosCost, crystalCost);
}

std::string BuildConfirmMessage(int chaosCost, int crystalCost) {
  if (crystalCost <= 0) return Format("消耗 {0} 混沌水晶购买所选商品，确定吗？", chaosCost);
  if (chaosCost <= 0) return Format("消耗 {0} 水晶购买所选商品，确定吗？", crystalCost);
  return Format("消耗 {0} 混沌水晶 + {1} 水晶购买所选商品，确定吗？", chaosCost, crystalCost);
}

void Deliver(const ChaosShopEntry& entry, int qty) {
  const int amount = MultiplySaturated(entry.count, qty);
  switch (entry.goodsType) {
    case ChaosGoodsType::SweepTicket:
      return Player().AddSweepTicket(amount);
    case ChaosGoodsType::Item:
      return Player().AddToWarehouse(entry.itemId, amount);
    case ChaosGoodsType::Crystal:
      return Player().AddCrystal(amount);
    case ChaosGoodsType::IdleTicket:
      return Player().AddIdleTicket(amount);
    case ChaosGoodsType::BossCore:  // never listed
      return;
  }
}

}  // namespace

void PnlShopChaos::Describe(Fields& fields) {
  StagePanel::Describe(fields);
  fields("rawBgVideo", rawBgVideo)("txtChaosCrystal", txtChaosCrystal)("txtCrystal", txtCrystal);
  fields("goodsContainer", goodsContainer)("txtTotal", txtTotal)("btnConfirm", btnConfirm)("bgVideoPath", bgVideoPath);
  fields.On<&PnlShopChaos::OnBtnConfirmClick>().On<&PnlShopChaos::OnBtnCloseClick>();
}

void PnlShopChaos::Open() {
  if (txtTotal) totalNormalColor = txtTotal->GetColor();
  FitStage();
  PlayEntrance();
  if (rawBgVideo && !bgVideoPath.empty())
    Run(rawBgVideo->PlayLoop(bgVideoPath, videoFadeDuration, "[PnlShopChaos] 背景视频准备超时："));
  RefreshSafe();
}

// --- The list

Task<> PnlShopChaos::RefreshSafe() {
  try {
    co_await Refresh();
  } catch (const std::exception& error) {
    Log::Error(Format("[PnlShopChaos] 刷新失败：{0}", error.what()));
  }
}

Task<> PnlShopChaos::Refresh() {
  if (!goodsContainer) co_return Log::Error("[PnlShopChaos] goodsContainer 为空，无法显示商品列表");
  entries.Clear();
  cart.Clear();
  std::vector<ChaosShopEntry> goods;
  if (const ChaosShopConfig* shop = ConfigManager::GetChaosShopConfig()) goods = shop->goods;
  if (goods.empty()) UIManager::TellMe("商店暂无商品");
  std::erase_if(goods, std::not_fn(IsListed));
  const auto fill = [this](CelShopChaosItem& cell, const ChaosShopEntry& entry) {
    cell.SetData(
        entry, [this](const std::string& goodsId, int qty) { OnQtyChanged(goodsId, qty); },
        [this](const std::string& goodsId) { return CanBuyMore(goodsId); });
    entries.Set(entry.GoodsId(), entry);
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

int PnlShopChaos::GetCartCost(bool crystal) const {
  int cost = 0;
  for (const auto& [goodsId, qty] : cart)
    if (const ChaosShopEntry* entry = entries.Find(goodsId); entry && entry->useCrystal == crystal)
      cost = AddSaturated(cost, MultiplySaturated(entry->price, qty));
  return cost;
}

bool PnlShopChaos::CanBuyMore(const std::string& goodsId) const {
  const ChaosShopEntry* entry = entries.Find(goodsId);
  if (!entry) return false;
  const int cost = AddSaturated(GetCartCost(entry->useCrystal), entry->price);
  return entry->useCrystal ? CanPay(0, cost) : CanPay(cost, 0);
}

void PnlShopChaos::OnQtyChanged(const std::string& goodsId, int qty) {
  if (qty > 0)
    cart.Set(goodsId, qty);
  else
    cart.Remove(goodsId);
  RefreshTotal();
}

void PnlShopChaos::RefreshTotal() {
  if (btnConfirm) btnConfirm->SetDull(cart.Empty());
  if (!txtTotal) return;
  const int chaosCost = GetCartCost(false), crystalCost = GetCartCost(true);
  const bool lacks = Player().ChaosCrystal() < chaosCost || Player().Crystal() < crystalCost;
  txtTotal->SetText(BuildTotalText(chaosCost, crystalCost));
  txtTotal->SetColor(lacks ? GameColors::Lack : totalNormalColor);
}

// --- Buying

void PnlShopChaos::OnBtnConfirmClick() {
  PlayClickSound();
  if (cart.Empty()) return UIManager::TellMe("尚未选择道具");
  const int chaosCost = GetCartCost(false), crystalCost = GetCartCost(true);
  if (!CanPay(chaosCost, crystalCost)) return;
  RecCommon::Confirm(BuildConfirmMessage(chaosCost, crystalCost),
                     [shop = Ref<PnlShopChaos>(this), chaosCost, crystalCost] {
                       if (shop) shop->ExecutePurchase(chaosCost, crystalCost);
                     });
}

// Both balances are checked before the first payment, so that a purchase is never half paid.
void PnlShopChaos::ExecutePurchase(int chaosCost, int crystalCost) {
  if (!CanPay(chaosCost, crystalCost)) return;
  Player().SpendChaosCrystal(chaosCost);
  Player().SpendCrystal(crystalCost);
  for (const auto& [goodsId, qty] : cart)
    if (const ChaosShopEntry* entry = entries.Find(goodsId)) Deliver(*entry, qty);
  SaveManager::MarkDirty();
  UIManager::TellMe("购买成功");
  AudioManager::PlayBuySound();
  RefreshSafe();
}

void PnlShopChaos::OnBtnCloseClick() {
  PlayClickSound();
  Close();
}

}  // namespace sixfold
