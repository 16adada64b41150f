// How a spin is shown. The rule has paid, granted and asked for the save before the reels move.
#include "data/ConfigManager.h"
#include "data/configs/Lucky666Config.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/media/VideoClip.h"
#include "lucky666/screens/PnlLucky666.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlItemGain.h"
#include "shell/ui/PanelEffects.h"
#include "shell/ui/VideoSurface.h"

namespace sixfold {
namespace {

constexpr float kMissPause = 0.35f, kWinPause = 0.9f, kPunchStagger = 0.08f;
constexpr float kShortestSpin = 0.5f;  // a double tap on the start button does not skip it
constexpr const char* kSixVideoPath = "Assets/Videos/UI/Lucky666.mp4";
constexpr float kSixVideoPrepareTimeout = 5;

// There is one, or the rule would not have spun.
const Lucky666Config& SlotConfig() { return *ConfigManager::GetLucky666Config(); }

// `what` names the step that failed; `detail` carries the player's error text or, for a failed
// load or a timeout, the clip's path.
void LogVideoError(std::string_view what, std::string_view detail) {
  Log::Error(Format("[PnlLucky666] 666大奖视频{0}：{1}", what, detail));
}

}  // namespace

// The sprites reach every reel in the order of the config's symbols. ScrollReels later lands each
// reel by an index looked up in the same config, so reordering or filtering the list here would
// show the wrong symbol. Without a config the reels are left as they are.
void PnlLucky666::CacheReelIcons() {
  const Lucky666Config* config = ConfigManager::GetLucky666Config();
  if (!config) return;
  std::vector<const Sprite*> sprites;
  for (const Lucky666Symbol& symbol : config->symbols)
    sprites.push_back(Assets::Load<Sprite>(ReelSymbols::SymbolSpritePath(symbol.symbolId)));
  for (const Ref<Lucky666Reel>& reel : reels) reel->SetSymbols(sprites);
}

Routine PnlLucky666::PlaySpin(Lucky666SpinResult result, int goldAfterPayment) {
  spinning = true;
  skipRequested = false;
  // Left empty for a win, which makes OnSpinMaskClick ignore every tap. A miss that starts at game
  // time 10.0 can be cut short from 10.5 on.
  skippableFrom = result.IsWin() ? std::nullopt : std::optional(Time::Now() + kShortestSpin);
  txtStart->SetActive(false);
  imgSpinning->SetActive(true);
  txtClover->SetActive(false);
  txtGold->SetText(Format("金币: {0}", goldAfterPayment));
  PullLever();
  ShowReels(true);

  AudioManager::PlayLucky666ScrollingSound();
  co_await ScrollReels(ReelSymbols::BuildFinalSymbols(SlotConfig(), result));
  AudioManager::StopLucky666ScrollingSound();
  if (result.IsSix) {
    // Started but not awaited, so the clip loads while the celebration runs. PlaySixVideo awaits
    // this same run before it touches the surface.
    const RoutineRun preparation = Run(PrepareSixVideo());
    co_await PlayWinPresentation(true);
    co_await PlaySixVideo(preparation);
  } else if (result.IsWin()) {
    co_await PlayWinPresentation(false);
  } else {
    co_await Seconds(kMissPause);
  }

  // The spin counts as over before the loot panel opens; Refresh waits until that panel's wait has
  // ended.
  spinning = false;
  ShowReels(false);
  co_await PnlItemGain::ShowAndWait(result.Loot);
  Refresh(true);
}

void PnlLucky666::PullLever() {
  effects::ResetScale(*imgLever);
  // A negative y scale mirrors the image, so the lever flattens and flips to 80% of its length in
  // 0.18 s, then springs back to upright with a slight overshoot.
  Sequence()
      .Append(Tweens::ScaleTo(imgLever.Get(), {1, -0.8f}, 0.18f).SetEase(Ease::InQuad))
      .Append(Tweens::ScaleTo(imgLever.Get(), 1, 0.5f).SetEase(Ease::OutBack));
}

void PnlLucky666::ShowReels(bool shown) {
  imgSpinMask->SetActive(shown);
  reelPanel->SetActive(shown);
}

// Only raises a flag, which ScrollReels reads on its next frame. PlaySpin clears it at the start,
// so a tap from one spin cannot skip the next.
void PnlLucky666::OnSpinMaskClick() {
  if (spinning && skippableFrom && Time::Now() >= *skippableFrom) skipRequested = true;
}

// The reels land from left to right.
Routine PnlLucky666::ScrollReels(ReelSymbols::Line finals) {
  const size_t count = std::min(reels.size(), finals.size());
  size_t landed = 0;
  float elapsed = 0;
  // With the header's default timings the first reel is due after 1.2 s, the second after 1.9 s
  // and the third after 2.6 s. `landed` is captured by reference, so each landing moves the test
  // on to the next reel.
  const auto nextIsDue = [&] { return skipRequested || elapsed >= reelBaseDuration + reelStagger * float(landed); };
  while (landed < count) {
    co_await NextFrame();
    elapsed += Time::Delta();
    // A loop and not a single test, because a skip makes all remaining reels due in the same
    // frame, and a long frame can make several due.
    for (; landed < count && nextIsDue(); ++landed) {
      reels[landed]->Land(SlotConfig().FindSymbolIndex(finals[landed]), skipRequested ? 0 : landBounceDuration);
      AudioManager::PlayLucky666ReelSound();  // reels that a skip lands together are heard as one
    }
    // Reels that have landed are left alone; the rest move by speed times frame time, about 43
    // units at 60 frames a second with the default speed.
    for (size_t i = landed; i < count; ++i) reels[i]->Scroll(reelScrollSpeed * Time::Delta());
  }
  // Lets the last reel finish its bounce. A skip lands the reels with no bounce, so there is
  // nothing to wait for.
  if (!skipRequested) co_await Seconds(landBounceDuration);
}

Routine PnlLucky666::PlayWinPresentation(bool jackpot) {
  for (size_t i = 0; i < reels.size(); ++i) reels[i]->PunchPayLine(winPunchScale, kPunchStagger * float(i));
  // An earlier flash that is still running would go on writing the alpha that is reset here.
  Tweens::Kill(imgFlash.Get());
  imgFlash->SetAlpha(0);
  if (jackpot) {
    AudioManager::PlayLucky666JackpotSound();
    co_await PlaySixCelebration();
    co_return;
  }
  AudioManager::PlayLucky666SmallWinSound();
  // The flash takes 0.62 s and is not awaited; it fits within the 0.9 s pause that follows.
  Sequence().Append(Tweens::Alpha(imgFlash.Get(), 0.45f, 0.12f)).Append(Tweens::Alpha(imgFlash.Get(), 0, 0.5f));
  co_await Seconds(kWinPause);
}

Routine PnlLucky666::PlaySixCelebration() {
  // Finishes a tween still running on the panel first, so that it does not compete with the shake
  // for the same node.
  Tweens::Complete(&GetNode());
  Tweens::ShakePosition(&GetNode(), 1, {42, 42}, 24);
  Sequence()
      .Append(Tweens::Alpha(imgFlash.Get(), 0.85f, 0.1f))
      .Append(Tweens::Alpha(imgFlash.Get(), 0, 0.9f))
      .Append(Tweens::Alpha(imgFlash.Get(), 0.4f, 0.15f))
      .Append(Tweens::Alpha(imgFlash.Get(), 0, 0.7f));
  txtSix->SetScale(0);
  txtSix->SetActive(true);
  Sequence()
      .Append(Tweens::ScaleTo(txtSix.Get(), 1.15f, 0.45f).SetEase(Ease::OutBack))
      .Append(Tweens::ScaleTo(txtSix.Get(), 1, 0.2f))
      .Append(Tweens::ScaleTo(txtSix.Get(), 1.08f, 0.5f).SetEase(Ease::InOutSine).SetLoops(3, LoopType::Yoyo));
  // The configured duration, not the tweens, decides how long the celebration lasts. The text's
  // tweens need 0.45 + 0.2 + 3 × 0.5 = 2.15 s, so a shorter setting has to kill them before the
  // text is hidden.
  co_await Seconds(SlotConfig().SixJackpotEffectDuration());
  Tweens::Kill(txtSix.Get());
  txtSix->SetActive(false);
}

// --- The jackpot's video. If it fails, the spin goes on without it.

Routine PnlLucky666::PrepareSixVideo() {
  const VideoClip* clip = Assets::Load<VideoClip>(kSixVideoPath);
  if (!clip) co_return LogVideoError("加载失败", kSixVideoPath);
  // The surface is kept for later jackpots; only its clip is prepared anew. A failed load returns
  // before this line, which is why PlaySixVideo also checks for a null surface.
  if (!sixVideo) sixVideo = VideoSurface::Create("RawSixVideo", &GetNode());
  co_await sixVideo->Prepare(clip, kSixVideoPrepareTimeout);
  if (sixVideo->IsPrepared()) co_return;
  if (sixVideo->Player().Failed())
    LogVideoError("准备失败", sixVideo->Player().Error());
  else
    LogVideoError("准备超时", kSixVideoPath);
  sixVideo->Release();
}

Routine PnlLucky666::PlaySixVideo(RoutineRun preparation) {
  co_await preparation;
  if (!sixVideo || !sixVideo->IsPrepared()) co_return;
  // Why playback ended is read from the player before LeaveSixVideo releases the surface. Even a
  // failed playback leaves through the fade, because the music is already paused.
  const Ref<VideoPlayer> player = &sixVideo->Player();
  sixVideo->GetNode().MoveToLast();
  musicPause.emplace();
  co_await sixVideo->PlayToEnd(0);
  if (player->Failed())
    LogVideoError("播放失败", player->Error());
  else if (player->IsPlaying())
    LogVideoError("播放超时", kSixVideoPath);
  co_await LeaveSixVideo();
}

// A task, so that the screen comes back from black even if the panel is closed meanwhile.
Task<> PnlLucky666::LeaveSixVideo() {
  co_await UIManager::FadeToBlack(SlotConfig().SixVideoFadeToBlackDuration());
  // The panel may have been closed during the fade, so its members are touched only if it still
  // exists. The swap from video to panel happens under black, and the fade back runs in either
  // case.
  if (!Destroyed()) {
    musicPause.reset();
    sixVideo->Release();
    ShowReels(false);
  }
  co_await UIManager::FadeFromBlack(SlotConfig().SixVideoFadeFromBlackDuration());
}

}  // namespace sixfold
