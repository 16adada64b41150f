/*
 * Presents a won battle. Play stores what the confirm button will need, builds the experience rows
 * and loot cells, and starts one routine that animates bars and level-up banners member by member,
 * then pops the loot. Only when that routine is through does it set isReady and enable the button,
 * so an earlier confirm has no effect. A press during the bars or banners latches
 * skipAllRequested, which cuts short the current one and those after it. After confirming, a boss
 * win with a settled result hands over to PnlResult; otherwise the panel closes and the game
 * returns to the map.
 */
#include "battle_ui/PnlWin.h"

#include <algorithm>

#include "battle/BattleScene.h"
#include "battle_ui/CelExpBar.h"
#include "battle_ui/PnlLevelUp.h"
#include "battle_ui/RewardWell.h"
#include "data/DataManager.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "explore/IdleSettings.h"
#include "explore/screens/PnlResult.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/screens/CelLoot.h"

namespace sixfold {

constexpr float kLootPop = 0.3f;
constexpr float kGiveWay = 0.25f;  // to the result, which fades in as long

void PnlWin::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("rowContainer", rowContainer)("btnConfirm", btnConfirm)("lootHeading", lootHeading)("rewards", rewards);
  fields("lootRoot", lootRoot, "Sheet/Rewards/ScrollGrid/Content");
  fields("lootPopInterval", lootPopInterval);
  fields.On<&PnlWin::OnBtnWinClick>();
}

void PnlWin::Play(std::vector<MemberExpResult> expResults, std::optional<LevelSettleResult> settled, bool bossWin,
                  std::vector<LootEntry> battleLoot, std::function<Task<>()> onConfirm) {
  settleResult = std::move(settled);
  isBossWin = bossWin;
  resultConfirmedCallback = std::move(onConfirm);
  btnConfirm->SetInteractable(false);
  // One member with level-up callbacks turns skipping off for the whole panel, not just for that
  // member's row.
  suppressSkip = std::ranges::any_of(expResults, [](const auto& result) { return !result.LevelUpCallbacks.empty(); });

  RebuildList<CelExpBar>(rowContainer, expResults, [this](CelExpBar& cell, const MemberExpResult& result) {
    cell.Setup(result);
    cells.push_back(&cell);
  });
  lootHeading->SetActive(!battleLoot.empty());
  rewards->SetActive(!battleLoot.empty());
  rewards->FitTo(battleLoot.size());
  RebuildList<CelLoot>(lootRoot, std::move(battleLoot), [this](CelLoot& cell, const LootEntry& entry) {
    // Cells start at scale zero and stay invisible until PlayRoutine pops them.
    cell.GetNode().SetScale(0);
    cell.SetData(entry, UIManager::ShowLootTip);
    lootCells.push_back(&cell);
  });
  Run(PlayRoutine(std::move(expResults)));
}

Routine PnlWin::PlayRoutine(std::vector<MemberExpResult> expResults) {
  co_await NextFrame();
  for (size_t i = 0; i < cells.size(); ++i) {
    co_await PlayExpCellSkippable(cells[i]);
    // Rows were added in the order of expResults, so one index serves both lists.
    const MemberExpResult& result = expResults[i];
    if (result.LeveledUp()) co_await ShowLevelUpBannerSkippable(result.Name, result.StartLevel, result.EndLevel);
  }

  float delay = 0;
  for (const Ref<CelLoot>& cell : lootCells) {
    // Each pop starts lootPopInterval after the one before. With 0.08 and three cells they start
    // at 0, 0.08 and 0.16 seconds; the wait below is 0.24 + 0.3 = 0.54, past the last pop's end at
    // 0.46.
    Tweens::ScaleTo(cell ? &cell->GetNode() : nullptr, 1, kLootPop)
        .SetDelay(delay)
        .SetEase(Ease::OutBack)
        .OnStart(AudioManager::PlayPickSound);
    delay += lootPopInterval;
  }
  if (!lootCells.empty()) co_await Seconds(delay + kLootPop);

  isReady = true;
  btnConfirm->SetInteractable(true);
  // While idle exploring, the panel confirms itself after a wait. The hasConfirmed guard makes a
  // press during that wait and this call count once.
  if (!DataManager::GetExploreData().IsIdleActive()) co_return;
  co_await Seconds(IdleSettings::ResultWaitSeconds);
  OnBtnWinClick();
}

bool PnlWin::HearsSkip() {
  skipAllRequested |= !suppressSkip && Input::PressedNow();
  return skipAllRequested;
}

Routine PnlWin::PlayExpCellSkippable(Ref<CelExpBar> cell) {
  if (skipAllRequested) co_return cell->CompleteInstant();
  const RoutineRun anim = cell->Run(cell->PlayAnim());  // ends with the bar, whoever waits for it
  while (!anim.Done()) {
    co_await NextFrame();
    if (anim.Done() || !HearsSkip()) continue;
    // The animation ends before the bar jumps to its final state, so it can't write a partial
    // value over it.
    anim.End();
    cell->CompleteInstant();
  }
}

Routine PnlWin::ShowLevelUpBannerSkippable(std::string name, int oldLevel, int newLevel) {
  if (skipAllRequested) co_return;
  const Ref<PnlLevelUp> banner = co_await UIManager::OpenPanel<PnlLevelUp>();
  banner->Show(std::move(name), oldLevel, newLevel);
  while (banner && !banner->Destroyed()) {
    co_await NextFrame();
    if (banner && HearsSkip()) banner->SkipNow();
  }
}

// --- On from here

void PnlWin::OnBtnWinClick() {
  // The exchange runs only once isReady is true, so a press that comes too early doesn't use up
  // the single confirmation.
  if (!isReady || std::exchange(hasConfirmed, true)) return;
  PlayClickSound();
  if (isBossWin && settleResult) return void(OpenResult());

  const BattleScene* battle = BattleScene::Current();
  Close();
  battle ? battle->Kind().ReturnToMap() : GameManager::SwitchScene("Explore");
}

Task<> PnlWin::OpenResult() {
  const Ref<PnlResult> panel = co_await UIManager::OpenPanel<PnlResult>();
  panel->Play(*settleResult, resultConfirmedCallback);
  // The result is already open while this panel fades. The panel may be destroyed during the fade,
  // hence the check before closing.
  co_await Tweens::Alpha(GetNode().GetOrAdd<CanvasGroup>(), 0, kGiveWay);
  if (!Destroyed()) Close();
}

}  // namespace sixfold
