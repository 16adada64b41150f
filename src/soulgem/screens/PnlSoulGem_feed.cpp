// The feed: the fodder flies into the target, the bar rolls level by level, and each new sub-affix is revealed.
#include <algorithm>

#include "shell/AudioManager.h"
#include "shell/ui/PanelEffects.h"
#include "soulgem/screens/GemEffects.h"
#include "soulgem/screens/PnlSoulGem.h"

namespace sixfold {
namespace {

constexpr float kScrimAlpha = 0.35f, kRevealScrimAlpha = 0.6f;
constexpr float kDotInterval = 0.06f, kCellShrinkDuration = 0.22f;

}  // namespace

void PnlSoulGem::OnFeedClicked() {
  // Fodders that can no longer be used go first, so CanFeed and the warnings judge the list that
  // will really be fed.
  if (!performing && DropUnusableFodders()) RefreshUpgrade();
  if (!CanFeed()) return;
  PlayClickSound();
  const auto feed = [this] { Run(PlayFeedPerform()); };
  std::vector<std::string> warnings;
  if (const std::string upgraded = SoulGemSystem::NameUpgraded(upgrade.checkedFodders); !upgraded.empty())
    warnings.push_back(Format("素材中含已强化过的魂晶：\n{0}\n消耗后，投入的经验只保留一半", upgraded));
  const int wasted = SoulGemSystem::SimulateFeed(upgrade.target.get(), upgrade.checkedFodders).WastedExp;
  if (wasted > 0) warnings.push_back(Format("本次强化将溢出作废 {0} 点经验", wasted));
  if (warnings.empty()) return feed();
  Ask(Join(warnings, "\n") + "，确定继续吗？", feed, RecCommon::Deed::Final);
}

Routine PnlSoulGem::PlayFeedPerform() {
  SetPerforming(true);
  RefreshFeedButton();
  upgrade.imgScrim->SetActive(true);
  upgrade.imgScrim->SetAlpha(0);
  FadeScrim(kScrimAlpha, 0.2f);

  const SoulGemPtr target = upgrade.target;
  // Level, bar and number of subs are noted before Feed changes the target. The feeding itself is
  // then done at once, and the loop below plays the way from these old values to the new ones.
  int shownLevel = target->Level;
  float fill = ExpFill(target->Level, target->Exp);
  size_t revealed = target->Subs().size();
  // Takes the fodders out of the checked list, so gems about to be consumed do not stay ticked.
  const SoulGemList fodders = std::exchange(upgrade.checkedFodders, {});
  for (const SoulGemPtr& fodder : fodders) SoulGemSystem::Feed(target.get(), fodder.get());

  co_await Seconds(FlyFoddersIn(fodders) + 0.5f);
  // From level 3 at 0.4 to level 5 at 0.2 the bar rolls 0.4 to 1, then 0 to 1, and after the loop
  // 0 to 0.2. If no level is gained, that last roll is the only one.
  while (shownLevel < target->Level) {
    co_await RollExpBar(std::exchange(fill, 0), 1);
    upgrade.txtTargetLevel->SetText(Format("Lv.{0}", ++shownLevel));
    effects::Punch(upgrade.txtTargetLevel->GetNode(), 0.25f, 0.25f);
    // A reveal needs both a level that is a multiple of kLevelsPerStar and a sub not yet shown, so
    // the index below stays in range.
    if (shownLevel % SoulGemSystem::kLevelsPerStar != 0 || revealed >= target->Subs().size()) continue;
    AudioManager::PlayUpgradeSound();
    co_await PlayUnlockReveal(target->Subs()[revealed], revealed);
    ++revealed;
  }
  co_await RollExpBar(fill, ExpFill(target->Level, target->Exp));

  FadeScrim(0, 0.25f).OnComplete([this] { upgrade.imgScrim->SetActive(false); });
  SetPerforming(false);
  RefreshUpgrade();
}

// Returns the summed start delay, to which the caller adds 0.5 s to cover the last flight. With a
// limit of at least three, three visible fodders leave at 0, 0.06 and 0.12 and give 0.18. Those
// past maxFeedFlyEffects send no dot and shrink without adding delay; those without a visible cell
// are skipped.
float PnlSoulGem::FlyFoddersIn(const SoulGemList& fodders) {
  list.scroll->StopMovement();
  int dots = 0;
  float delay = 0;
  list.cells.ForEachVisible([&](const CelSoulGem& cell) {
    if (std::ranges::find(fodders, cell.Gem()) == fodders.end()) return;
    if (dots++ < upgrade.maxFeedFlyEffects) {
      SpawnFodderFlyDot(cell, delay);
      delay += kDotInterval;
    }
    Tweens::ScaleTo(&cell.GetNode(), 0, kCellShrinkDuration).SetEase(Ease::InBack).SetDelay(delay);
  });
  return delay;
}

void PnlSoulGem::SpawnFodderFlyDot(const CelSoulGem& cell, float delay) {
  const auto onArrival = [this] {
    AudioManager::PlaySoulGemSound();
    effects::Punch(upgrade.imgTargetGem->GetNode(), 0.08f, 0.15f);
    GemEffects::Flash(upgrade.imgTargetFlash.Get(), 0.25f, 0.2f);
  };
  GemEffects::Fly(GetNode(), {.name = "FlyDot",
                              .element = cell.Gem()->Element,
                              .size = upgrade.fodderFlyDotSize,
                              .from = cell.GetNode().WorldPosition(),
                              .to = upgrade.imgTargetGem->GetNode().WorldPosition(),
                              .delay = delay,
                              .flyDuration = 0.45f,
                              .endScale = 0.35f,
                              .onArrival = onArrival});
}

Routine PnlSoulGem::RollExpBar(float from, float to) {
  upgrade.imgExpFill->SetFillAmount(from);
  upgrade.imgExpPreview->SetFillAmount(from);
  Tweens::Fill(upgrade.imgExpPreview.Get(), to, upgrade.expRollDuration).SetEase(Ease::Linear);
  co_await Tweens::Fill(upgrade.imgExpFill.Get(), to, upgrade.expRollDuration).SetEase(Ease::Linear);
}

Routine PnlSoulGem::PlayUnlockReveal(SoulGemSubAffix sub, size_t lineIndex) {
  co_await Seconds(upgrade.unlockHoldDuration);
  FadeScrim(kRevealScrimAlpha, 0.15f);
  GemEffects::Flash(upgrade.imgTargetFlash.Get(), 0.9f, 0.5f);
  effects::Punch(upgrade.imgTargetGem->GetNode(), 0.3f, 0.4f);
  // With no label for this index the flash and the waits still run.
  if (lineIndex < upgrade.subLineLabels.size()) {
    Text& line = *upgrade.subLineLabels[lineIndex];
    line.SetActive(true);
    line.SetText(SoulGemSystem::FormatAffix(sub.Type, float(sub.Value)));
    line.SetColor(kGoldColor);
    line.GetNode().SetScale(0);
    Tweens::ScaleTo(&line.GetNode(), 1, 0.35f).SetEase(Ease::OutBack);
    Tweens::ShakePosition(&line.GetNode(), 0.3f, {8, 8}, 20).SetDelay(0.35f);
    // The line stays gold for the whole reveal and turns white as the coroutine ends; that fade
    // plays on while the bar moves again.
    Tweens::ColorTo(&line, kWhite, 0.4f).SetDelay(upgrade.unlockRevealDuration);
  }
  co_await Seconds(upgrade.unlockRevealDuration);
  FadeScrim(kScrimAlpha, 0.2f);
}

Tween PnlSoulGem::FadeScrim(float alpha, float seconds) {
  // Stops a fade still running, since two tweens on one alpha would fight each other.
  Tweens::Kill(upgrade.imgScrim.Get());
  return Tweens::Alpha(upgrade.imgScrim.Get(), alpha, seconds);
}

}  // namespace sixfold
