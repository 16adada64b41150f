// The hub's backdrop, its two full-screen videos, the fade-in and the ways out.
#include <limits>

#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/SaveManager.h"
#include "data/SlimeAdventureData.h"
#include "data/configs/ActivityConfig.h"
#include "engine/assets/Assets.h"
#include "engine/media/VideoClip.h"
#include "engine/ui/Pointer.h"
#include "shell/MusicPause.h"
#include "shell/UIManager.h"
#include "shell/ui/PanelEffects.h"
#include "shell/ui/VideoSurface.h"
#include "slime/ActivitySystem.h"
#include "slime/screens/PnlActivitySlime.h"

namespace sixfold {
namespace {
constexpr const char* kVideoMissing = "活动视频尚未准备好";
}  // namespace

// --- Full-screen videos

std::string PnlActivitySlime::IntroVideoPath() {
  const ActivityConfig* activity = ConfigManager::GetActivityConfig(ActivitySystem::kSlimeAdventureId);
  return activity ? activity->introVideoPath : "";
}

Task<bool> PnlActivitySlime::PlayStoryAsync(std::string videoPath, Story story, bool allowSkip) {
  StopIntroVideo();
  introVideoRoutine = Run(PlayIntroVideoRoutine(std::move(videoPath), story, allowSkip));
  co_await introVideoRoutine;
  co_return !Destroyed() && !introFlowAborted;
}

// A video that could not be played is not marked as seen, so the next opening offers it again.
Routine PnlActivitySlime::PlayIntroVideoRoutine(std::string videoPath, Story story, bool allowSkip) {
  if (videoPath.empty()) co_return;
  const VideoClip* clip = Assets::Load<VideoClip>(videoPath);
  if (!clip) co_return UIManager::TellMe(kVideoMissing);
  const MusicPause silence;  // the hall's music would only begin before the video is ready
  co_await rawIntroVideo->Prepare(clip, videoPrepareTimeout);
  if (!rawIntroVideo->IsPrepared()) {
    Log::Warning("史莱姆大冒险活动视频准备超时：" + std::string(clip->Name()));
    co_return rawIntroVideo->Release();
  }

  // After a trial's battle, its panel opens in front of the hub.
  co_await Until([this] { return !rawIntroVideo->IsCovered(); });
  SetIntroVideoShown(true, allowSkip);
  co_await rawIntroVideo->PlayOnce(0, [allowSkip] { return allowSkip && Input::PressedNow(); });
  SetIntroVideoShown(false, allowSkip);
  SlimeAdventureData& data = DataManager::GetSlimeAdventureData();
  if (story == Story::Intro)
    data.MarkIntroVideoSeen();
  else
    data.MarkDemonHostVideoSeen();
  SaveManager::MarkDirty();
}

void PnlActivitySlime::SetIntroVideoShown(bool shown, bool allowSkip) {
  nonSkippableVideoPlaying = shown && !allowSkip;
  btnClose->SetActive(!nonSkippableVideoPlaying);
  introVeil->Get<Image>()->SetEnabled(shown);
  SetBgVideoPausedForIntro(shown);
  if (!shown) rawIntroVideo->Release();
}

void PnlActivitySlime::StopIntroVideo() {
  if (introVideoRoutine.Done()) return;
  introVideoRoutine.End();  // this gives the music back
  SetIntroVideoShown(false, true);
}

void PnlActivitySlime::OnBtnReplayVideoClick() {
  PlayClickSound();
  if (const std::string path = IntroVideoPath(); path.empty())
    UIManager::TellMe(kVideoMissing);
  else
    PlayStoryAsync(path, Story::Intro, true);
}

// --- The backdrop

Routine PnlActivitySlime::StartBgVideo() {
  if (bgVideoPath.empty()) co_return;
  constexpr float kNoTimeLimit = std::numeric_limits<float>::infinity();  // nothing waits for it
  rawBgVideo->Player().SetMuted(!bgVideoWithAudio);
  co_await rawBgVideo->PlayLoop(bgVideoPath, bgVideoFadeDuration, "史莱姆大冒险背景视频无法播放：", kNoTimeLimit);
  SetBgVideoPausedForIntro(bgVideoPausedForIntro);
}

void PnlActivitySlime::SetBgVideoPausedForIntro(bool paused) {
  bgVideoPausedForIntro = paused;
  if (!rawBgVideo->IsPrepared()) return;
  if (paused)
    rawBgVideo->Player().Pause();
  else
    rawBgVideo->Player().Play();
}

// --- Coming and going

// After a battle the loading screen lifts from the open hub. The town would show through one that still fades in.
void PnlActivitySlime::PlayFadeIn() {
  if (!UIManager::IsLoading()) effects::FadeIn(canvasGroup, fadeInDuration);
}

void PnlActivitySlime::OnBtnCloseClick() {
  PlayClickSound();
  if (nonSkippableVideoPlaying) return;
  introFlowAborted = true;
  StopIntroVideo();
  Close();
}

}  // namespace sixfold
