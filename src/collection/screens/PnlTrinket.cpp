/*
 * Hosts crafting, upgrading and exchanging in one panel, with one root node active at a time.
 * Crafting and upgrading share the Bench type, which holds a grid of trinkets, the selected one
 * and the fields describing it. BuildBench fills the grid and ShowSelected repaints the bench from
 * its selection, clearing effect and cost. Open picks the mode, then reports it to the guide and
 * the red dots.
 */
#include "collection/screens/PnlTrinket.h"

#include <tuple>

#include "collection/TrinketSystem.h"
#include "collection/screens/CelTrinket.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/configs/TrinketConfig.h"
#include "shell/ui/OptionalParts.h"
#include "town/GuideManager.h"
#include "town/RedDotSystem.h"

namespace sixfold {

void PnlTrinket::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("txtTitle", txtTitle)("coreCounts", coreCounts, "Cores/*");
  fields("craftRoot", craftRoot)("upgradeRoot", upgradeRoot)("exchangeRoot", exchangeRoot);
  fields("priceOkColor", priceOkColor)("priceLackColor", priceLackColor)("txtUpgradeGate", txtUpgradeGate);
  fields("btnExchangeSrc", exchangeSrc.buttons, "ExchangeRoot/Src/*");
  fields("btnExchangeDst", exchangeDst.buttons, "ExchangeRoot/Dst/*")("txtExchangeRule", txtExchangeRule);
  fields("btnExchange", btnExchange);
  fields.On<&PnlTrinket::OnBtnCraftClick>().On<&PnlTrinket::OnBtnUpgradeClick>();
  fields.On<&PnlTrinket::OnBtnExchangeClick>().On<&PnlTrinket::OnBtnCloseClick>();
}

void PnlTrinket::Awake() {
  craft.FindParts(*craftRoot);
  // The button's node has a different name in each area, so FindParts leaves it to be found here.
  craft.button = craftRoot->Find("BtnCraft")->Get<Button>();
  upgrade.FindParts(*upgradeRoot);
  upgrade.button = upgradeRoot->Find("BtnUpgrade")->Get<Button>();
  // Kept from the template before other code can recolour the text.
  effectOriginalColor = upgrade.txtEffect->GetColor();
}

void PnlTrinket::Open(TrinketMode trinketMode) {
  craftRoot->SetActive(trinketMode == TrinketMode::Craft);
  upgradeRoot->SetActive(trinketMode == TrinketMode::Upgrade);
  exchangeRoot->SetActive(trinketMode == TrinketMode::Exchange);
  RefreshCoreCounts();
  switch (trinketMode) {
    case TrinketMode::Craft:
      OpenCraft();
      break;
    case TrinketMode::Upgrade:
      OpenUpgrade();
      break;
    case TrinketMode::Exchange:
      OpenExchange();
      break;
  }
  // The same name serves as the key for both the guide trigger and the seen choice.
  const std::string modeName(ToName(trinketMode));
  GuideManager::TryTrigger(GuideEventType::TrinketModeOpened, modeName);
  RedDotSystem::MarkChoiceSeen(DialogueActionType::OpenTrinket, modeName);
}

void PnlTrinket::RefreshCoreCounts() {
  // The position in coreCounts is used as the CoreType value, so the children of Cores must stand
  // in the order of that enum.
  for (size_t i = 0; i < coreCounts.size(); ++i)
    coreCounts[i]->GetBelow<Text>()->SetText(
        Format("x{0}", DataManager::GetPlayerData().GetBossCoreCount(CoreType(i))));
}

void PnlTrinket::OnBtnCloseClick() {
  PlayClickSound();
  Close();
}

// --- Shared by crafting and upgrading

PnlTrinket::Trinkets PnlTrinket::SortedTrinkets() {
  Trinkets trinkets = ConfigManager::GetAllTrinketConfigs();
  // Sorts by unlock level, with the id breaking ties, so trinkets of equal level keep a fixed
  // order.
  std::ranges::sort(trinkets, {},
                    [](const TrinketConfig* config) { return std::tie(config->unlockLevel, config->trinketId); });
  return trinkets;
}

std::string PnlTrinket::CoreCostText(const TrinketConfig& config) {
  return Format("{0} ×{1}", TrinketSystem::GetCoreName(config.coreType), TrinketSystem::kCoreCost);
}

Task<> PnlTrinket::BuildBench(Bench PnlTrinket::* which, Trinkets trinkets,
                              void (PnlTrinket::*onSelect)(const TrinketConfig*), std::string failureFormat) {
  // The member pointer lets one routine serve each bench of the panel.
  Bench& bench = this->*which;
  // Emptied first, because ShowSelected walks this list and must not meet cells from an earlier
  // build.
  bench.cells.clear();
  try {
    co_await RebuildList<CelTrinket>(bench.grid, trinkets, [&](CelTrinket& cell, const TrinketConfig* config) {
      // The handler arrives as a member function and is bound to this panel, so each caller can
      // react to a selection in its own way.
      cell.SetData(config, std::bind_front(onSelect, this));
      bench.cells.push_back(&cell);
    });
  } catch (const std::exception& error) {
    // An error ends here as a log line in the caller's wording and does not reach whoever awaits
    // the task. Cells added before it stay in the bench.
    Log::Error(Format(failureFormat, error.what()));
  }
}

void PnlTrinket::Bench::FindParts(const Node& area) {
  // These paths are relative to the area, so both areas need the same node names and layout for
  // them.
  grid = area.Find("ScrollView/Content");
  imgIcon = area.Find("Slot/ImgIcon")->Get<Image>();
  imgNoTrinket = area.Find("Slot/ImgNoTrinket");
  costHeading = area.Find("CostHeading");
  txtName = area.Find("TxtName")->Get<Text>();
  txtEffect = area.Find("TxtEffect")->Get<Text>();
  txtCost = area.Find("TxtCost")->Get<Text>();
}

void PnlTrinket::Bench::ShowSelected() {
  // Compares config pointers; with nothing selected, no filled cell matches and the highlights go
  // out.
  for (const Ref<CelTrinket>& cell : cells) cell->SetHighlight(cell->Config() == selected);
  ShowPicture(imgIcon, selected ? selected->icon.Get() : nullptr);
  imgNoTrinket->SetActive(!selected);
  // Without a selection the name field carries the bench's prompt.
  txtName->SetText(selected ? selected->trinketName : prompt);
  // Effect and cost are blanked so that nothing of the previous trinket lingers; they have to be
  // filled in after this call.
  txtEffect->SetText({});
  ShowCost({});
}

void PnlTrinket::Bench::ShowCost(std::string cost) {
  // An empty cost hides the heading too, so it never stands above a blank line.
  costHeading->SetActive(!cost.empty());
  txtCost->SetText(std::move(cost));
}

}  // namespace sixfold
