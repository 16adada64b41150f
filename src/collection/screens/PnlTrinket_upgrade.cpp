/*
 * Runs the upgrade mode: a bench of owned trinkets, with the effect, cost and level gate of the
 * next rank for the selected one. A tap on a cell leads through SelectForUpgrade to
 * RefreshUpgrade, which redraws the bench from the player's data. OnBtnUpgradeClick asks before it
 * upgrades, then repeats that refresh and ends with a flash on the cell and the effect text.
 */
#include "collection/TrinketSystem.h"
#include "collection/screens/CelTrinket.h"
#include "collection/screens/PnlTrinket.h"
#include "data/DataManager.h"
#include "data/Limits.h"
#include "data/PlayerData.h"
#include "data/configs/TrinketConfig.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/screens/RecCommon.h"
#include "shell/ui/PanelEffects.h"

namespace sixfold {
namespace {

constexpr Color kUpgradeGold{1, 0.85f, 0.3f, 1};

int RankOf(const TrinketConfig* config) { return DataManager::GetPlayerData().GetTrinketRank(config->trinketId); }

std::string EffectText(const TrinketConfig* config, int rank) {
  const std::string now = Format("当前（{0}阶）：{1}\n", rank, TrinketSystem::FormatDescription(config, rank));
  if (rank >= kMaxTrinketRank) return now + "已满阶";
  return now + Format("下一阶（{0}阶）：{1}", rank + 1, TrinketSystem::FormatDescription(config, rank + 1));
}

}  // namespace

Task<> PnlTrinket::OpenUpgrade() {
  txtTitle->SetText("饰品强化");
  Trinkets owned = SortedTrinkets();
  // A negative rank means not owned; rank 0 already counts as owned.
  std::erase_if(owned, [](const TrinketConfig* config) { return RankOf(config) < 0; });
  if (owned.empty()) upgrade.prompt = "尚未合成任何饰品";
  co_await BuildBench(&PnlTrinket::upgrade, owned, &PnlTrinket::SelectForUpgrade, "[PnlTrinket] 强化列表构建失败：{0}");
  RefreshUpgrade();
}

void PnlTrinket::SelectForUpgrade(const TrinketConfig* config) {
  upgrade.selected = config;
  RefreshUpgrade();
}

void PnlTrinket::RefreshUpgrade() {
  for (const Ref<CelTrinket>& cell : upgrade.cells) cell->ShowRankInCorner();
  upgrade.ShowSelected();
  // ShowUpgradeCost leaves this text alone when there is no gate, so the one for the last
  // selection has to go first.
  txtUpgradeGate->SetText({});
  upgrade.button->SetDull(!upgrade.selected || !TrinketSystem::GetUpgradeError(upgrade.selected).empty());
  if (!upgrade.selected) return;
  const int rank = RankOf(upgrade.selected);
  upgrade.txtEffect->SetText(EffectText(upgrade.selected, rank));
  // At the top rank the cost stays cleared, as ShowSelected left it.
  if (rank < kMaxTrinketRank) ShowUpgradeCost(*upgrade.selected, rank + 1);
}

void PnlTrinket::ShowUpgradeCost(const TrinketConfig& config, int targetRank) {
  const PlayerData& player = DataManager::GetPlayerData();
  const int crystal = TrinketSystem::GetUpgradeCrystalCost(targetRank);
  const int gold = TrinketSystem::GetUpgradeGoldCost(targetRank);
  upgrade.ShowCost(Format("{0}   水晶 ×{1}   金币 ×{2}", CoreCostText(config), crystal, gold));
  // One colour for the whole line: a lack of cores, crystal or gold alone gives it the lacking
  // colour.
  upgrade.txtCost->SetColor(
      PriceColor(TrinketSystem::HasCoresFor(config) && player.Crystal() >= crystal && player.Gold() >= gold));

  const int gate = TrinketSystem::GetUpgradeLevelGate(targetRank);
  if (gate <= 0) return;
  const bool reached = player.HighestClearedLevel() >= gate;
  txtUpgradeGate->SetText(Format(reached ? "需通关第 {0} 关（已达成）" : "需通关第 {0} 关", gate));
  txtUpgradeGate->SetColor(PriceColor(reached));
}

Task<> PnlTrinket::OnBtnUpgradeClick() {
  PlayClickSound();
  const TrinketConfig* config = upgrade.selected;
  if (!config) co_return UIManager::TellMe(upgrade.prompt);
  if (const std::string error = TrinketSystem::GetUpgradeError(config); !error.empty())
    co_return UIManager::TellMe(error);

  // Costs are looked up by the rank to reach: from rank 2, those of rank 3.
  const int targetRank = RankOf(config) + 1;
  const std::string question =
      Format("强化将消耗 {0}、水晶 ×{1} 与金币 ×{2}，确定吗？", CoreCostText(*config),
             TrinketSystem::GetUpgradeCrystalCost(targetRank), TrinketSystem::GetUpgradeGoldCost(targetRank));
  // Upgrade runs after a yes and can still refuse, in which case nothing is toasted or redrawn.
  if (!co_await RecCommon::Ask({question, this}) || !TrinketSystem::Upgrade(config)) co_return;
  UIManager::TellMe(Format("{0} 强化至 {1} 阶", config->trinketName, RankOf(config)));
  AudioManager::PlayBlacksmithSound();
  RefreshCoreCounts();
  RefreshUpgrade();
  PlayUpgradeFeedback();
}

void PnlTrinket::PlayUpgradeFeedback() {
  for (const Ref<CelTrinket>& cell : upgrade.cells)
    if (cell->Config() == upgrade.selected) cell->PlayUpgradeFlash();
  Text* effect = upgrade.txtEffect.Get();
  // A tween still running from the last upgrade would go on changing the colour set here.
  Tweens::Kill(effect);
  effect->SetColor(kUpgradeGold);
  Tweens::ColorTo(effect, effectOriginalColor, 0.5f);
  effects::Punch(effect->GetNode(), 0.08f, 0.3f);
}

}  // namespace sixfold
