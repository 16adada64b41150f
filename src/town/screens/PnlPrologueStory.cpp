/*
 * Provides what the prologue's scenes are built from: pictures that fill the screen, colour
 * flashes, videos, taps and dialogues. A scene is a member coroutine that Play runs on the panel,
 * reporting whether it reached its end. The panel outlives a single scene and is closed
 * separately, either under the loading screen or by fading out over the finished town.
 */
#include "town/screens/PnlPrologueStory.h"

#include "engine/media/VideoClip.h"
#include "shell/UIManager.h"
#include "shell/ui/CoverSize.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/PanelEffects.h"
#include "shell/ui/VideoSurface.h"
#include "town/screens/PnlDialogue.h"
#include "town/screens/TownScene.h"

namespace sixfold {

void PnlPrologueStory::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgVenue", imgVenue)("imgSp", imgSp)("imgSp2", imgSp2)("rawVideo", rawVideo)("imgFlash", imgFlash);
  fields("txtTapHint", txtTapHint);
  fields("orangeFlashDuration", orangeFlashDuration)("spFadeDuration", spFadeDuration);
  fields("fadeOutDuration", fadeOutDuration)("videoFadeDuration", videoFadeDuration);
  fields("videoPrepareTimeout", videoPrepareTimeout)("redFloodDuration", redFloodDuration);
  fields("redHoldDuration", redHoldDuration)("awakeRevealDuration", awakeRevealDuration);
  fields("sceneCutDuration", sceneCutDuration);
}

// --- Opening and closing

Ref<PnlPrologueStory> PnlPrologueStory::TryOpen() {
  // A story that cannot be opened must not stop the game: the error is logged and the caller gets
  // an empty Ref, as it does for a panel of another type.
  try {
    return dynamic_cast<PnlPrologueStory*>(UIManager::OpenNow("PnlPrologueStory"));
  } catch (...) {
    LogGuarded(GameManager::GetCurScene(), "PnlPrologueStory", std::current_exception());
    return {};
  }
}

Task<Ref<PnlPrologueStory>> PnlPrologueStory::OpenBehindBlack() {
  co_await UIManager::FadeToBlack(1);
  const Ref<PnlPrologueStory> story = TryOpen();
  // Runs even when opening failed, or the screen would stay black. It is not awaited, so the scene
  // can start while the black lifts.
  UIManager::FadeFromBlack(1);
  co_return story;
}

Task<bool> PnlPrologueStory::Play(Ref<PnlPrologueStory> story, Scene scene) {
  // Shared with the routine, so it can still be read when the panel is gone. It stays false if the
  // scene is cut short; without a story the result is true, and the caller simply goes on.
  const auto ended = std::make_shared<bool>(false);
  if (story) co_await story->Run(story->PlayToEnd(scene, ended));
  co_return *ended || !story;
}

Routine PnlPrologueStory::PlayToEnd(Scene scene, std::shared_ptr<bool> ended) {
  co_await (this->*scene)();
  *ended = true;
}

Task<> PnlPrologueStory::CloseUnderLoadingScreen() {
  co_await UIManager::WaitLoadingCovered();
  // The panel may have been destroyed during the wait.
  if (!Destroyed()) Close();
}

void PnlPrologueStory::FadeOutAfterTownReady() { Run(FadeOutOverTown()); }

Routine PnlPrologueStory::FadeOutOverTown() {
  co_await Until([] {
    const TownScene* town = GameManager::GetCurScene<TownScene>();
    // A failed start counts as well, since the story would otherwise cover the town for good.
    return town && (town->IsInitOver() || town->InitFailed());
  });
  co_await FadeOutAll();
  Close();
}

Routine PnlPrologueStory::FadeOutAll() { co_await Tweens::Alpha(GetNode().Get<CanvasGroup>(), 0, fadeOutDuration); }

// --- Pictures

void PnlPrologueStory::ShowCovering(Image& layer, const std::string& spritePath) {
  const Sprite* sprite = Assets::Load<Sprite>(spritePath);
  ShowPicture(&layer, sprite);
  // Without a sprite there is nothing to measure, and the layer keeps its size.
  if (sprite) layer.GetNode().SetSize(CoverSize(sprite->size, &GetNode()));
  layer.SetActive(true);
}

void PnlPrologueStory::ShowVenue(const std::string& spritePath) { ShowCovering(*imgVenue, spritePath); }

// Takes its arguments by value, because the coroutine may run on after the caller's own are gone.
Routine PnlPrologueStory::FadeInSp(Ref<Image> layer, std::string spritePath) {
  ShowCovering(*layer, spritePath);
  co_await effects::FadeIn(layer, spFadeDuration);
}

void PnlPrologueStory::ResetFlash(Color color) {
  Tweens::Kill(imgFlash.Get());
  imgFlash->SetColor(color);
}

void PnlPrologueStory::PlayFlash(Color color, float duration) {
  // Starts from the given colour at alpha 0, whatever alpha was passed in. A duration of 1 rises
  // to 0.9 in 0.3 seconds and falls back in 0.7.
  ResetFlash({color.r, color.g, color.b, 0});
  Sequence()
      .Append(Tweens::Alpha(imgFlash.Get(), 0.9f, 0.3f * duration))
      .Append(Tweens::Alpha(imgFlash.Get(), 0, 0.7f * duration));
}

// --- Videos, taps and dialogue

Routine PnlPrologueStory::PlayVideo(std::string videoPath, VideoOptions options) {
  const VideoClip* clip = Assets::Load<VideoClip>(videoPath);
  if (!clip) co_return;
  co_await rawVideo->Prepare(clip, videoPrepareTimeout);
  // A video that is not ready in time is skipped like a missing one, so the story does not hang on
  // it.
  if (!rawVideo->IsPrepared()) {
    Log::Warning("序幕视频准备超时，跳过：" + videoPath);
    rawVideo->Release();
    co_return;
  }
  if (options.manageMusic)
    co_await rawVideo->PlayOnce(videoFadeDuration, PnlDialogue::TappedNow);
  else
    co_await rawVideo->PlayToEnd(videoFadeDuration, PnlDialogue::TappedNow);
  // Pausing without a release keeps the last picture on the screen for the step that follows.
  if (options.holdLastFrame)
    rawVideo->Player().Pause();
  else
    rawVideo->Release();
}

// The tap that ended the step before does not count.
Routine PnlPrologueStory::WaitClick() {
  Show(txtTapHint, true);
  co_await NextFrame();
  co_await Until(PnlDialogue::TappedNow);
  Show(txtTapHint, false);
}

// Opens a new panel for each dialogue, since PnlDialogue closes itself at the end, and goes on
// only after that.
Task<> PnlPrologueStory::PlayDialogue(std::vector<DialogueLine> lines) {
  const Ref<PnlDialogue> panel = co_await UIManager::OpenPanel<PnlDialogue>();
  co_await panel->PlayLines(std::move(lines));
}

// A null `config` closes the new panel at once, so the scene continues without a dialogue.
Task<> PnlPrologueStory::PlayDialogue(const DialogueConfig* config) {
  const Ref<PnlDialogue> panel = co_await UIManager::OpenPanel<PnlDialogue>();
  co_await panel->Play(config);
}

}  // namespace sixfold
