/*
 * Closes an idle run and shows what it earned as one list. Play ends the run, marks the save,
 * merges the rewards of the rounds and starts the entrance, after which the confirm button works.
 * Confirming resets the members in the explore data and goes back to the town. The round results
 * must therefore still be readable after EndIdleRun, because the list is built from them.
 */
#include "explore/screens/PnlResultIdle.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/SaveManager.h"
#include "explore/ExploreData.h"
#include "shell/GameManager.h"

namespace sixfold {

void PnlResultIdle::Describe(Fields& fields) {
  ResultPanel::Describe(fields);
  fields.On<&PnlResultIdle::OnBtnConfirmClick>();
}

std::vector<LootEntry> PnlResultIdle::BuildMergedEntries() {
  int gold = 0, crystal = 0, chaosCrystal = 0;
  OrderedMap<CoreType, int> cores;
  OrderedMap<std::string, int> items;
  std::vector<std::string> gems;
  // Counts of zero or less add no key, so they make no entry later. Rounds with 3 and 2 of one
  // item end as a single entry of 5.
  const auto add = [](auto& sums, const auto& key, int count) {
    if (count > 0) sums.Set(key, AddSaturated(sums.Get(key), count));
  };
  for (const LevelSettleResult& round : DataManager::GetExploreData().GetIdleRoundResults()) {
    gold = AddSaturated(gold, round.RewardGold);
    crystal = AddSaturated(crystal, round.RewardCrystal);
    chaosCrystal = AddSaturated(chaosCrystal, round.RewardChaosCrystal);
    add(cores, round.RewardCoreType, round.RewardCoreCount);
    for (const ItemStack& item : round.RewardItems)
      if (!item.itemId.empty()) add(items, item.itemId, item.count);
    // The uids of the whole run are gathered before grouping, so alike gems from different rounds
    // share one entry.
    std::ranges::copy(round.RewardSoulGemUids, std::back_inserter(gems));
  }

  std::vector<LootEntry> entries;
  for (const auto& [type, count] : cores) entries.push_back(LootEntry::BossCore(type, count));
  if (gold > 0) entries.push_back(LootEntry::Gold(gold));
  if (crystal > 0) entries.push_back(LootEntry::Crystal(crystal));
  if (chaosCrystal > 0) entries.push_back(LootEntry::ChaosCrystal(chaosCrystal));
  for (const auto& [itemId, count] : items) entries.push_back(LootEntry::Item(itemId, count));
  std::ranges::move(BuildSoulGemEntries(gems), std::back_inserter(entries));
  return entries;
}

void PnlResultIdle::Play() {
  DataManager::GetExploreData().EndIdleRun();
  SaveManager::MarkDirty("Town");
  txtTitle->SetText("挂机完成");
  ShowRewards(BuildMergedEntries());
  Run(PlayRoutine());
}

Routine PnlResultIdle::PlayRoutine() {
  co_await PlayEntrance();
  btnConfirm->SetInteractable(true);
}

void PnlResultIdle::OnBtnConfirmClick() {
  PlayClickSound();
  // A second tap still clicks but stops here, so the reset and the scene change happen once.
  if (std::exchange(hasConfirmed, true)) return;
  DataManager::GetExploreData().ResetMembers();
  Close();
  GameManager::SwitchScene("Town");
}

}  // namespace sixfold
