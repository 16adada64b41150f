/*
 * Shows a level-up banner that fades in, holds and fades out. Show stores the callback before it
 * starts PlayRoutine, and both the routine's end and an early skip leave through SkipNow.
 */
#include "battle_ui/PnlLevelUp.h"

#include "engine/core/Text.h"
#include "engine/tween/Tween.h"
#include "shell/AudioManager.h"

namespace sixfold {

void PnlLevelUp::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("group", group, ".")("banner", banner);
  fields("txtName", txtName)("txtOldLevel", txtOldLevel)("txtNewLevel", txtNewLevel);
  fields("fadeDuration", fadeDuration)("holdDuration", holdDuration);
}

void PnlLevelUp::Show(std::string name, int oldLevel, int newLevel, std::function<void()> done) {
  onDone = std::move(done);
  txtName->SetText(std::move(name));
  txtOldLevel->SetText(Format("Lv.{0}", oldLevel));
  txtNewLevel->SetText(Format("Lv.{0}", newLevel));
  AudioManager::PlayLevelUpSound();
  Run(PlayRoutine());
}

Routine PnlLevelUp::PlayRoutine() {
  group->SetAlpha(0);
  Tweens::Alpha(group.Get(), 1, fadeDuration);
  banner->SetScale(0.6f);
  Tweens::ScaleTo(banner.Get(), 1, fadeDuration).SetEase(Ease::OutBack);
  // The fade-in is not awaited itself, so its time is added: 0.25 + 0.9 waits 1.15 seconds by
  // default.
  co_await Seconds(fadeDuration + holdDuration);
  co_await Tweens::Alpha(group.Get(), 0, fadeDuration);
  SkipNow();
}

void PnlLevelUp::SkipNow() {
  // After an early skip the routine may still arrive here; the flag keeps the callback and Close
  // from running twice.
  if (std::exchange(finished, true)) return;
  if (onDone) Guard(this, "onDone", std::exchange(onDone, nullptr));
  Close();
}

}  // namespace sixfold
