/*
 * Shows a settled level result and then decides where the player goes next. Play stores the
 * result, fills in the texts, stars and rewards, and starts a routine that runs the entrance, the
 * level-up banner and the newly won stars in turn before it enables the confirm button. In an idle
 * run the routine goes on to a countdown that starts the next round unless the player steps in.
 * The confirm button, the countdown button and the end of the countdown share hasConfirmed, so the
 * first of them wins and the others do nothing.
 */
#include "explore/screens/PnlResult.h"

#include <algorithm>

#include "battle_ui/PnlLevelUp.h"
#include "battle_ui/ResultCrest.h"
#include "data/DataManager.h"
#include "data/SaveManager.h"
#include "explore/ExploreData.h"
#include "explore/IdleSettings.h"
#include "explore/IdleSystem.h"
#include "explore/LevelStarRewards.h"
#include "explore/screens/PnlResultIdle.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"

namespace sixfold {
namespace {

constexpr float kStarColorTime = 0.25f, kStarGrowTime = 0.18f, kStarShrinkTime = 0.14f;
constexpr float kStarDropScale = 2.4f;  // a won star falls into its socket from this size

std::string StarText(int index, bool lit) {
  return Format("{0} {1}", lit ? "★" : "☆", LevelStarRewards::kStars[index].Condition);
}

}  // namespace

void PnlResult::Describe(Fields& fields) {
  ResultPanel::Describe(fields);
  fields("starRoot", starRoot)("starLabels", starLabels, "Sheet/StarRoot/*")("bigStars", bigStars)("crest", crest);
  fields("txtLevelUp", txtLevelUp)("idleCountdownRoot", idleCountdownRoot)("txtIdleCountdown", txtIdleCountdown);
  fields("starAnimStartDelay", starAnimStartDelay)("starAnimInterval", starAnimInterval)("starPopScale", starPopScale);
  fields.On<&PnlResult::OnBtnConfirmClick>().On<&PnlResult::OnBtnIdleCountdownClick>();
}

std::vector<LootEntry> PnlResult::BuildRewardEntries(const LevelSettleResult& result) {
  std::vector<LootEntry> entries;
  // Skips counts of 0 or less, so a result without gold gets no gold entry. Soul gems and
  // additional entries are appended below without this filter.
  const auto add = [&](int count, LootEntry entry) {
    if (count > 0) entries.push_back(std::move(entry));
  };
  add(result.RewardCoreCount, LootEntry::BossCore(result.RewardCoreType, result.RewardCoreCount));
  add(result.RewardGold, LootEntry::Gold(result.RewardGold));
  add(result.RewardCrystal, LootEntry::Crystal(result.RewardCrystal, true));
  add(result.RewardChaosCrystal, LootEntry::ChaosCrystal(result.RewardChaosCrystal));
  for (const ItemStack& item : result.RewardItems)
    if (!item.itemId.empty()) add(item.count, LootEntry::Item(item.itemId, item.count));
  std::ranges::move(BuildSoulGemEntries(result.RewardSoulGemUids), std::back_inserter(entries));
  std::ranges::copy(result.AdditionalRewardEntries, std::back_inserter(entries));
  return entries;
}

void PnlResult::Play(LevelSettleResult result, std::function<Task<>()> onConfirm) {
  // Moved into a member because the routine reads it long after this call has returned. ShowStars
  // and PlayRoutine depend on it, so it has to come first.
  lastShownResult = std::move(result);
  confirmedCallback = std::move(onConfirm);
  isIdle = DataManager::GetExploreData().IsIdleActive();
  const LevelSettleResult& shown = lastShownResult;
  AudioManager::PlayVictorySound();
  // A sweep is tested first, so its title appears whatever Success says.
  txtTitle->SetText(shown.IsSweep ? "扫荡完成" : shown.Success ? "探索成功" : "探索失败");
  ShowStars();
  const PlayerLevelUpResult& levels = shown.PlayerResult;
  txtLevelUp->SetActive(shown.Success && levels.LeveledUp());
  txtLevelUp->SetText(Format("等级上限提升：Lv.{0} → Lv.{1}", levels.OldLevel, levels.NewLevel));
  idleCountdownRoot->SetActive(false);
  ShowRewards(BuildRewardEntries(shown));
  // Kept so that the countdown button can end the routine.
  flow = Run(PlayRoutine());
}

Routine PnlResult::PlayRoutine() {
  co_await PlayEntrance();
  const PlayerLevelUpResult levels = lastShownResult.PlayerResult;
  if (lastShownResult.Success && levels.LeveledUp()) {
    const Ref<PnlLevelUp> banner = co_await UIManager::OpenPanel<PnlLevelUp>();
    banner->Show("玩家", levels.OldLevel, levels.NewLevel);
    // The stars wait until the player has closed the banner, so the two don't overlap.
    co_await banner->Closed.Next();
  }
  co_await LightStars();
  // Enabled before the idle flow starts, so the player can also confirm while the countdown runs.
  btnConfirm->SetInteractable(true);
  if (isIdle) co_await PlayIdleFlow();
}

// --- Stars: those earned before shine at once

void PnlResult::ShowStars() {
  const bool shown = lastShownResult.Success && !lastShownResult.HideStars;
  starRoot->SetActive(shown);
  bigStars->SetActive(shown);
  using enum ResultCrest::Look;
  // A success with hidden stars shows the victory crest instead of the rays.
  crest->Show(shown ? RaysOnly : lastShownResult.Success ? Victory : Defeat);
  for (int i = 0; shown && i < int(std::min(starLabels.size(), std::size(LevelStarRewards::kStars))); ++i) {
    const int bit = LevelStarRewards::kStars[i].Bit;
    // A newly won star starts unlit even though the total contains it. If the total has stars 1
    // and 2 and only 2 is new, 1 is lit at once and 2 is queued for LightStars.
    const bool isNew = lastShownResult.NewlyStarMask & bit, lit = lastShownResult.TotalStarMask & bit && !isNew;
    starLabels[size_t(i)]->SetText(StarText(i, lit));
    starLabels[size_t(i)]->SetColor(lit ? kStarOnColor : kStarOffColor);
    WonStar(i)->SetActive(lit);
    if (isNew) pendingNewlyStars.push_back(i);
  }
}

// Relies on the children of bigStars being in the same order as the labels, each with a child
// named "Won".
Node* PnlResult::WonStar(int index) const { return bigStars->Child(index)->Find("Won"); }

Routine PnlResult::LightStars() {
  Tween last;
  for (const int index : pendingNewlyStars) {
    // With the default values, three new stars start at 0.25, 0.6 and 0.95 seconds. A label's
    // animation takes 0.32 seconds, so it ends before the next star begins.
    co_await Seconds(index == pendingNewlyStars[0] ? starAnimStartDelay : starAnimInterval);
    last = LightStar(index);
  }
  // Without new stars the tween is still the empty one from above, and there is nothing to wait
  // for.
  if (last.Active()) co_await last;
}

Tween PnlResult::LightStar(int index) {
  Text* label = starLabels[size_t(index)].Get();
  label->SetText(StarText(index, true));
  AudioManager::PlayLevelStarSound();
  Tweens::ColorTo(label, kStarOnColor, kStarColorTime);
  Node* star = WonStar(index);
  star->SetActive(true);
  star->SetScale(kStarDropScale);
  Tweens::ScaleTo(star, 1, kStarGrowTime + kStarShrinkTime).SetEase(Ease::OutBack);
  Node* node = &label->GetNode();
  // The returned sequence covers the label alone. The colour change of 0.25 seconds and the star's
  // fall of 0.32 run beside it and end no later, so waiting for it covers all three.
  return Sequence()
      .Append(Tweens::ScaleTo(node, starPopScale, kStarGrowTime).SetEase(Ease::OutBack))
      .Append(Tweens::ScaleTo(node, 1, kStarShrinkTime).SetEase(Ease::InOutQuad));
}

// --- On from here

void PnlResult::OnBtnConfirmClick() {
  PlayClickSound();
  // Sets the flag and tests its old value in one step, so a second click does nothing. The routine
  // is not ended here; in an idle run it finds the flag set after its countdown and stops.
  if (std::exchange(hasConfirmed, true)) return;
  if (isIdle)
    FinishIdleFlow();
  else
    Leave();
}

Task<> PnlResult::Leave() {
  Close();
  if (lastShownResult.IsSweep) co_return;  // level selection lies below
  if (confirmedCallback) {
    // Moved into a local first, so the callback lives in this coroutine and no longer depends on
    // the panel, which has just been closed.
    const auto callback = std::exchange(confirmedCallback, nullptr);
    co_return co_await callback();
  }
  DataManager::GetExploreData().ResetMembers();
  GameManager::SwitchScene("Town");
}

Routine PnlResult::PlayIdleFlow() {
  co_await Seconds(IdleSettings::ResultWaitSeconds);
  // A failed level gets no countdown: after the wait the idle run ends.
  if (lastShownResult.Success) {
    idleCountdownRoot->SetActive(true);
    const float seconds = IdleSettings::ResultCountdownSeconds;
    // The value falls from the number of seconds to 0 over that same time, and linear easing keeps
    // it in step with the clock. Rounding up makes 2.3 seconds left read as 3, and 0 appears only
    // at the very end.
    co_await Tweens::Value(seconds, 0, seconds,
                           [this](float left) { txtIdleCountdown->SetText(ToText(CeilToInt(left))); })
        .SetEase(Ease::Linear)
        .BindTo(this);
  }
  if (std::exchange(hasConfirmed, true)) co_return;
  if (!lastShownResult.Success) {
    FinishIdleFlow();
    co_return;
  }
  // The callbacks may run after this routine is over, so they hold a reference and test it before
  // use. The first goes on with the run, the second ends it.
  const Ref<PnlResult> self = this;
  IdleSystem::ContinueNextRound(
      [self] {
        if (self) self->StartNextRound();
      },
      [self] {
        if (self) self->FinishIdleFlow();
      });
}

void PnlResult::StartNextRound() {
  // Repeats the current level. The round has to be set up before the save mark and the scene
  // switch, so that both find the new state.
  IdleSystem::StartNextRound(DataManager::GetExploreData().CurrentLevelId());
  SaveManager::MarkDirty("Explore");
  Close();
  GameManager::SwitchScene("Explore");
}

void PnlResult::OnBtnIdleCountdownClick() {
  if (std::exchange(hasConfirmed, true)) return;
  PlayClickSound();
  // Stops the countdown before the run is ended, so the routine can't go on to another round.
  flow.End();
  FinishIdleFlow();
}

Task<> PnlResult::FinishIdleFlow() {
  // Ended before the save mark, so the idle run is no longer active in what gets saved. After
  // Close the coroutine uses only the summary panel, not this one.
  DataManager::GetExploreData().EndIdleRun();
  SaveManager::MarkDirty("Town");
  Close();
  const Ref<PnlResultIdle> summary = co_await UIManager::OpenPanel<PnlResultIdle>();
  summary->Play();
}

}  // namespace sixfold
