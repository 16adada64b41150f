/*
 * Shows the outcome of a batch fusion as a line of numbers and a list of loot cells. Show fills
 * the list first, then fits the height of the view to it and fades the panel in; the confirm
 * button closes it.
 */
#include "soulgem/screens/PnlFuseResult.h"

#include "engine/ui/Layout.h"
#include "explore/screens/ResultPanel.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/screens/CelLoot.h"
#include "shell/ui/PanelEffects.h"

namespace sixfold {

void PnlFuseResult::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("group", group, ".")("txtStats", txtStats)("txtEmpty", txtEmpty)("rewardList", rewardList);
  fields("introDuration", introDuration)("minListHeight", minListHeight)("maxListHeight", maxListHeight);
  fields.On<&PnlFuseResult::OnBtnConfirmClick>();
}

Task<> PnlFuseResult::Show(int consumedCount, std::vector<std::string> producedUids, int upgradedCount) {
  AudioManager::PlayRewardSound();
  txtStats->SetText(
      Format("消耗 {0} 颗 → 产出 {1} 颗（其中 {2} 颗升星）", consumedCount, producedUids.size(), upgradedCount));
  // Gems that are alike share an entry, so there may be fewer entries than the number of produced
  // gems in the text above.
  const std::vector<LootEntry> entries = ResultPanel::BuildSoulGemEntries(producedUids);
  txtEmpty->SetActive(entries.empty());
  const auto fill = [](CelLoot& cell, const LootEntry& entry) { cell.SetData(entry, UIManager::ShowLootTip); };
  // If the rebuilding reports false, the rest is skipped and nothing more is touched.
  if (!co_await RebuildList<CelLoot>(rewardList->Content(), entries, fill)) co_return;

  Node& view = rewardList->GetNode();
  // The layout has to be up to date before the content's height is read below.
  RebuildLayout(view);
  // With the default limits, a content height of 100 gives a view of 200, and 2000 gives 1460.
  view.SetSize({view.Size().x, std::clamp(rewardList->Content()->Size().y, minListHeight, maxListHeight)});
  effects::FadeIn(group, introDuration);
}

void PnlFuseResult::OnBtnConfirmClick() {
  PlayClickSound();
  Close();
}

}  // namespace sixfold
