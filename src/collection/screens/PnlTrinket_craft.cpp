/*
 * Runs the crafting mode: a bench of recipes, of which one is selected and paid for with cores.
 * OpenCraft builds the cells, and a tap on one goes to SelectRecipe. Selection and a successful
 * craft both end in RefreshCraft, which redraws cells, details and button from the player's data,
 * so those changes must come before it.
 */
#include "collection/TrinketSystem.h"
#include "collection/screens/CelTrinket.h"
#include "collection/screens/PnlTrinket.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/configs/TrinketConfig.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "town/RedDotSystem.h"

namespace sixfold {
namespace {

bool IsOwned(const TrinketConfig& config) { return DataManager::GetPlayerData().IsTrinketUnlocked(config.trinketId); }
bool IsOnOffer(const TrinketConfig& config) { return TrinketSystem::IsStoryUnlocked(config) && !IsOwned(config); }

}  // namespace

Task<> PnlTrinket::OpenCraft() {
  txtTitle->SetText("饰品合成");
  Trinkets recipes = SortedTrinkets();
  std::erase_if(recipes, std::mem_fn(&TrinketConfig::exclusiveUnlock));
  co_await BuildBench(&PnlTrinket::craft, recipes, &PnlTrinket::SelectRecipe, "[PnlTrinket] 合成网格构建失败：{0}");
  RefreshCraft();
}

void PnlTrinket::SelectRecipe(const TrinketConfig* config) {
  craft.selected = config;
  // Marked before the refresh, so that the red dot goes out in the same redraw.
  if (IsOnOffer(*config)) RedDotSystem::MarkTrinketSeen(config->trinketId);
  RefreshCraft();
}

void PnlTrinket::RefreshCraft() {
  for (const Ref<CelTrinket>& cell : craft.cells) RefreshRecipeCell(*cell);
  craft.ShowSelected();
  const TrinketConfig* config = craft.selected;
  // Set before the early return, so that the button is dull without a selection too.
  craft.button->SetDull(!config || !TrinketSystem::GetCraftError(config).empty());
  if (!config) return;
  // A trinket not yet owned has a negative rank; its effect is shown as at rank 0.
  const int rank = std::max(0, DataManager::GetPlayerData().GetTrinketRank(config->trinketId));
  craft.txtEffect->SetText(TrinketSystem::FormatDescription(config, rank));
  if (IsOwned(*config))
    craft.txtCost->SetText("已合成");
  else
    craft.ShowCost(CoreCostText(*config));
  craft.txtCost->SetColor(PriceColor(IsOwned(*config) || TrinketSystem::HasCoresFor(*config)));
}

void PnlTrinket::RefreshRecipeCell(CelTrinket& cell) const {
  const TrinketConfig& config = *cell.Config();
  const bool onOffer = IsOnOffer(config);
  cell.SetDim(!TrinketSystem::IsStoryUnlocked(config));
  cell.SetRedDot(onOffer && RedDotSystem::HasTrinketRedDot(config.trinketId));
  // An empty corner goes with a price. Otherwise owned wins over locked, so an owned trinket isn't
  // labelled as waiting for the story.
  cell.SetCorner(onOffer ? "" : IsOwned(config) ? "已合成" : "主线解锁");
  cell.SetPrice(onOffer ? CoreCostText(config) : "", PriceColor(TrinketSystem::HasCoresFor(config)));
}

void PnlTrinket::OnBtnCraftClick() {
  PlayClickSound();
  const TrinketConfig* config = craft.selected;
  if (!config) return UIManager::TellMe(craft.prompt);
  // Craft decides; the error is asked for just to explain its refusal.
  if (!TrinketSystem::Craft(config)) return UIManager::TellMe(TrinketSystem::GetCraftError(config));
  UIManager::TellMe(Format("获得饰品：{0}", config->trinketName));
  AudioManager::PlayBlacksmithSound();
  RedDotSystem::MarkTrinketSeen(config->trinketId);
  RefreshCoreCounts();
  RefreshCraft();
}

}  // namespace sixfold
