/*
 * Runs the achievements tab and the points shop and carries out purchases. ShowTab switches the
 * pages and rebuilds the list of the one it shows. For the shop, ListGoods describes each item
 * together with its click action, and Buys or OpenClonePicker routes that action to TryPurchase.
 * gainDisplay holds the popup of the last purchase and blocks further ones while it is up, and a
 * sale rebuilds the shop list so that stock and points are read again.
 */
#include "slime/screens/PnlSlimeReward.h"

#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/CharacterSkinConfig.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlItemGain.h"
#include "shell/ui/LootDisplayUtil.h"
#include "slime/SlimeAchievementSystem.h"
#include "slime/SlimeAdventureSystem.h"
#include "slime/SlimeShopSystem.h"
#include "slime/screens/CelSlimeAchievement.h"
#include "slime/screens/SlimePanels.h"

namespace sixfold {
namespace {

using Shop = SlimeShopSystem;

std::string HeadOf(const std::string& characterId) {
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(characterId);
  return config ? config->headPath : "";
}

}  // namespace

void PnlSlimeReward::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("txtPoints", txtPoints, "PointsGroup/TxtCount")("achievementPage", achievementPage)("shopPage", shopPage);
  fields("imgAchievementSelected", imgAchievementSelected, "BtnTabAchievement/ImgSelected");
  fields("imgShopSelected", imgShopSelected, "BtnTabShop/ImgSelected");
  fields("achievementListContainer", achievementListContainer, "AchievementPage/Content");
  fields("shopListContainer", shopListContainer, "ShopPage/Content");
  fields.On<&PnlSlimeReward::OnBtnTabAchievementClick>();
  fields.On<&PnlSlimeReward::OnBtnTabShopClick>();
  fields.On<&PnlSlimeReward::OnBtnCloseClick>();
}

void PnlSlimeReward::Open() {
  RefreshPoints();
  ShowTab(false);
}

void PnlSlimeReward::ShowTab(bool shop) {
  // The tab buttons compare against this, so pressing the open tab again does not rebuild its
  // list.
  showingShop = shop;
  achievementPage->SetActive(!shop);
  imgAchievementSelected->SetActive(!shop);
  shopPage->SetActive(shop);
  imgShopSelected->SetActive(shop);
  if (shop)
    RefreshShopList();
  else
    RefreshAchievementList();
}

void PnlSlimeReward::OnBtnTabAchievementClick() {
  PlayClickSound();
  if (showingShop) ShowTab(false);
}

void PnlSlimeReward::OnBtnTabShopClick() {
  PlayClickSound();
  if (!showingShop) ShowTab(true);
}

void PnlSlimeReward::OnBtnCloseClick() {
  PlayClickSound();
  Close();
}

void PnlSlimeReward::RefreshPoints() {
  txtPoints->SetText(std::to_string(DataManager::GetSlimeAdventureData().Points()));
}

// --- Achievements

Task<> PnlSlimeReward::RefreshAchievementList() {
  // Each cell is handed RefreshPoints as a callback, so it can update the shown balance without
  // rebuilding the list.
  const auto ids = SlimeAchievementSystem::AllIds();
  const bool complete = co_await RebuildList<CelSlimeAchievement>(
      achievementListContainer, std::vector(ids.begin(), ids.end()),
      [this](CelSlimeAchievement& cell, SlimeAchievementId id) { cell.SetData(id, [this] { RefreshPoints(); }); });
  // The reward for the full set is tried only after a rebuild that reports completion, and the
  // popup appears only when the grant succeeds.
  if (complete && SlimeAchievementSystem::TryGrantAllReward())
    PnlItemGain::ShowAndWait({SlimeAchievementSystem::AllRewardEntry()});
}

// --- The shop

Task<> PnlSlimeReward::RefreshShopList() {
  const bool complete = co_await RebuildList<CelSlimeShopItem>(
      shopListContainer, ListGoods(), [](CelSlimeShopItem& cell, const Goods& goods) { cell.SetData(goods); });
  if (complete) RefreshPoints();
}

std::vector<PnlSlimeReward::Goods> PnlSlimeReward::ListGoods() {
  using enum SlimeShopLimitedItem;
  std::vector<Goods> list = {
      LimitedGoods(Crystal, "水晶", LootEntry::Crystal(Shop::GetLimitedItemAmount(Crystal))),
      LimitedGoods(ChaosCrystal, "混沌水晶", LootEntry::ChaosCrystal(Shop::GetLimitedItemAmount(ChaosCrystal))),
      LimitedGoods(SweepTicket, "扫荡券", LootEntry::SweepTicket(Shop::GetLimitedItemAmount(SweepTicket)))};
  // Gold has no purchase limit, so available is left at its default.
  list.push_back({.iconPath = LootDisplayUtil::GetIconPath(LootType::Gold),
                  .name = "金币",
                  .infoText = Format("×{0}\n不限次数", Shop::GoldAmount),
                  .cost = Shop::GoldCost,
                  .onClick = Buys(Shop::TryPurchaseGold, LootEntry::Gold(Shop::GoldAmount))});
  // Two separate states: an unavailable laurel is left out of the list, while an owned one stays
  // in it marked as not available.
  if (Shop::IsSlimeLaurelAvailable())
    list.push_back({.iconPath = "Assets/Sprites/UI/Trinkets/Trinket_SlimeCrown.png",
                    .name = "史莱姆桂冠",
                    .infoText = "史莱姆专属饰品\n限购 1 次",
                    .cost = Shop::SlimeLaurelCost,
                    .available = !Shop::IsSlimeLaurelOwned(),
                    .onClick = Buys(Shop::TryPurchaseSlimeLaurel, LootEntry::Trinket(Shop::kLaurelId))});
  for (const std::string& id : Shop::GetSkinCharacterIds()) list.push_back(SkinGoods(id));
  // The first slime's head stands for the clone entry, so AllSlimeIds must not be empty. The click
  // buys nothing yet; the purchase starts after a slime is picked.
  list.push_back({.iconPath = HeadOf(SlimeAdventureSystem::AllSlimeIds().front()),
                  .name = "史莱姆分身",
                  .infoText = "复制 1 只正式随从\n保留资质与技能",
                  .cost = Shop::CloneCost,
                  .onClick = [this] { OpenClonePicker(); }});
  return list;
}

PnlSlimeReward::Goods PnlSlimeReward::LimitedGoods(SlimeShopLimitedItem item, std::string name, LootEntry gain) {
  // At 0 remaining the entry stays listed but is no longer available.
  const int remaining = Shop::GetLimitedItemRemaining(item);
  return {.iconPath = LootDisplayUtil::GetIconPath(gain.Type),
          .name = std::move(name),
          .infoText = Format("×{0}\n剩余 {1}/{2} 次", Shop::GetLimitedItemAmount(item), remaining,
                             Shop::GetLimitedItemMaxCount(item)),
          .cost = Shop::GetLimitedItemCost(item),
          .available = remaining > 0,
          .onClick = Buys([item] { return Shop::TryPurchaseLimitedItem(item); }, gain)};
}

PnlSlimeReward::Goods PnlSlimeReward::SkinGoods(const std::string& characterId) {
  const LootEntry gain = LootEntry::Skin(characterId, Shop::GetSkinId(characterId));
  const CharacterSkinConfig* skin = LootDisplayUtil::GetSkinConfig(gain);
  // A skin without a head picture of its own falls back to the character's.
  return {.iconPath = skin && !skin->headPath.empty() ? skin->headPath : HeadOf(characterId),
          .name = Shop::GetSkinDisplayName(characterId),
          .infoText = "史莱姆娘皮肤\n限购 1 次",
          .cost = Shop::SkinCost,
          .available = !Shop::IsSkinUnlocked(characterId),
          .onClick = Buys([characterId] { return Shop::TryPurchaseSkin(characterId); }, gain)};
}

// The action keeps its own copies of the purchase and the gain, since it runs on a later click,
// when the caller's objects are gone.
std::function<void()> PnlSlimeReward::Buys(Purchase purchase, LootEntry gain) {
  return [this, purchase, gain] { TryPurchase(purchase, gain, {}); };
}

// Sells one item: purchase does the work and returns the reason for refusing, or an empty text on
// success. The parameters are taken by value because the coroutine is suspended while the popup is
// up, and a reference could outlive the caller's object.
Task<> PnlSlimeReward::TryPurchase(Purchase purchase, LootEntry gain, std::string afterGainMessage) {
  const bool purchaseBusy = gainDisplay && !gainDisplay->Done();
  // A second click during the popup is dropped before purchase is called, so it buys nothing.
  if (purchaseBusy) co_return;
  if (const std::string refusal = purchase(); !refusal.empty()) co_return UIManager::TellMe(refusal);
  RefreshShopList();
  gainDisplay = PnlItemGain::ShowAndWait({gain});
  co_await *gainDisplay;
  if (!afterGainMessage.empty()) UIManager::TellMe(afterGainMessage);
}

void PnlSlimeReward::OpenClonePicker() {
  // The pick can come after this panel is gone, so the Ref is tested before use.
  SlimePanels::ClonePicker([self = Ref<PnlSlimeReward>(this)](const std::string& id) {
    if (!self) return;
    self->TryPurchase([id] { return Shop::TryPurchaseSlimeClone(id); }, LootEntry::Character(id),
                      Format("分身成功！{0}加入了你的随从队伍！", SlimeAdventureSystem::NameOf(id)));
  });
}

}  // namespace sixfold
