/*
 * Plays a chaos summon from its video to the return to the idle page. SummonFlow lights the stars
 * one by one and only then lets them be pressed. Single reveals and the reveal of the rest share
 * RevealCoreRoutine, which counts the stars, and CheckCompletion offers the way back once none is
 * left. OnBtnBackClick undoes what SummonFlow changed and ends the flow.
 */
#include "data/ConfigManager.h"
#include "data/configs/CharacterConfig.h"
#include "engine/core/Raised.h"
#include "engine/ui/Pointer.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/VideoSurface.h"
#include "summon_shop/screens/CelSummonStar.h"
#include "summon_shop/screens/PnlSummonChaos.h"

namespace sixfold {
namespace {

constexpr const char* kVideoTimeoutWarning = "招募动画视频准备超时，直接进入星座：";

}  // namespace

Routine PnlSummonChaos::UpIntroRoutine() {
  const std::string video = SummonSystem::FindRevealVideoPath(UpCharacter());
  if (video.empty()) co_return;
  // Keeps flowBusy raised until the routine ends, so that no page switch or summon can start
  // beneath the video.
  const Raised busy(flowBusy);
  SetIdleElementsVisible(false);
  co_await PlayFullscreenVideo(video, kVideoTimeoutWarning);
  co_await HideSummonVideo();
  SetIdleElementsVisible(true);
}

Routine PnlSummonChaos::SummonFlow() {
  revealedCount = 0;
  if (rawBgVideo) rawBgVideo->Player().SetMuted(true);
  co_await PlayFullscreenVideo(summonVideoPath, kVideoTimeoutWarning);

  // Shown while the video still covers the screen, so that the fade uncovers the constellation and
  // not the idle page.
  Show(imgConstellation, true);
  if (rawBgVideo) rawBgVideo->Player().Pause();
  co_await HideSummonVideo();
  co_await LightStars();

  // The handlers are attached after the last star is lit, so none can be revealed while the
  // lighting runs. The index is copied, as the lambda outlives the loop.
  for (size_t i = 0; i < StarsWithResult(); ++i) starCells[i]->EnableReveal([this, i] { OnStarClicked(i); });
  Show(btnRevealAll, true);
}

Routine PnlSummonChaos::HideSummonVideo() {
  if (!rawSummonVideo) co_return;
  // Released only after the fade, which still needs the picture.
  co_await rawSummonVideo->FadeOut(videoFadeDuration);
  rawSummonVideo->Release();
}

// --- Lighting the stars

Routine PnlSummonChaos::LightStars() {
  lightSkip = false;
  for (size_t i = 0; i < StarsWithResult(); ++i) {
    const bool isChaos = results[i].Race == Race::Chaos;
    // With the default times, a chaos star after a human one comes 0.5 + 0.8 = 1.3 seconds later,
    // and is followed by 1.1 seconds. The first star has nothing before it to wait for.
    if (isChaos && i > 0) co_await LightPause(chaosPreDelay);
    starCells[i]->SetLit(results[i].Race);
    AudioManager::PlayStarSound(isChaos);
    co_await LightPause(isChaos ? chaosPostInterval : starLightInterval);
  }
}

// A screen press ends this pause and all that follow.
Routine PnlSummonChaos::LightPause(float seconds) {
  const double end = Time::Now() + seconds;
  while (!lightSkip && Time::Now() < end) {
    co_await NextFrame();
    // Assigned only while lightSkip is false, so a press is not forgotten. Later pauses then
    // return without waiting a frame, and the remaining stars light together.
    lightSkip = Input::PressedNow();
  }
}

// --- Revealing them

void PnlSummonChaos::OnStarClicked(size_t index) {
  // One reveal runs at a time, and a revealed star is refused, so that revealedCount cannot count
  // it twice.
  if (!revealBusy && index < StarsWithResult() && !starCells[index]->IsRevealed()) Run(RevealOne(index));
}

Routine PnlSummonChaos::RevealOne(size_t index) {
  const Raised busy(revealBusy);
  co_await RevealCoreRoutine(index, true);
  CheckCompletion();
}

void PnlSummonChaos::OnBtnRevealAllClick() {
  if (revealBusy || results.empty()) return;
  PlayClickSound();
  Run(RevealAll());
}

Routine PnlSummonChaos::RevealAll() {
  const Raised busy(revealBusy);
  revealAllSkip = false;
  Show(btnRevealAll, false);
  const RoutineRun watcher = Run(WatchRevealAllSkip());
  for (size_t i = 0; i < StarsWithResult(); ++i)
    if (!starCells[i]->IsRevealed()) co_await RevealCoreRoutine(i, !revealAllSkip);
  // The watcher loops without end and has to be stopped here.
  watcher.End();
  CheckCompletion();
}

Routine PnlSummonChaos::WatchRevealAllSkip() {
  for (;;) {
    // Waiting first keeps the press that started RevealAll from counting as a skip.
    co_await NextFrame();
    if (!Input::PressedNow()) continue;
    revealAllSkip = true;
    UIManager::SkipCurrentCutin();
  }
}

Routine PnlSummonChaos::RevealCoreRoutine(size_t index, bool withCutin) {
  const SummonResult result = results[index];
  const CharacterConfig* character = ConfigManager::FindCharacterConfig(result.CharacterId);
  if (withCutin && character) {
    const std::string video = result.Race == Race::Chaos ? SummonSystem::FindRevealVideoPath(character) : "";
    co_await UIManager::PlaySummonReveal(character->characterName, character->spritePath, video);
  }
  starCells[index]->ShowRevealed(result, character);
  // A result without a character config gets no cut-in but is still counted; otherwise the back
  // button would never appear.
  ++revealedCount;
}

void PnlSummonChaos::CheckCompletion() {
  if (revealedCount < StarsWithResult()) return;
  Show(btnRevealAll, false);
  Show(btnBack, true);
}

void PnlSummonChaos::OnBtnBackClick() {
  PlayClickSound();
  Show(btnBack, false);
  Show(imgConstellation, false);
  for (const Ref<CelSummonStar>& star : starCells) star->ResetToEmpty();
  if (rawBgVideo) {
    rawBgVideo->Player().SetMuted(false);
    // Resumes the backdrop that SummonFlow paused, provided a video is prepared.
    if (rawBgVideo->IsPrepared()) rawBgVideo->Player().Play();
  }
  EndFlow();
}

}  // namespace sixfold
