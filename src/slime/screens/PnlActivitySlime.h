// The slime adventure's hub. Its videos are in PnlActivitySlime_videos.cpp.
#pragma once
#include <string>

#include "data/Enums.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class VideoSurface;

class PnlActivitySlime : public UIBase {
 public:
  static constexpr float kLockedDarkenFactor = 0.45f;

  // Plays a video that is due. Then it shows the hub, or leads a first visit into a run.
  Task<> Open(ActivityPhase phase);
  void OnBtnAdventureClick();
  void OnBtnCharacterClick();
  void OnBtnEnhanceClick();
  void OnBtnTrialClick();
  void OnBtnShowdownClick();
  void OnBtnRewardClick();
  void OnBtnReplayVideoClick();
  void OnBtnCloseClick();
  void Describe(Fields& fields) override;

 protected:
  void BindComponents() override;
  void Update() override;

 private:
  enum class Story { Intro, DemonHost };

  bool ShouldPlayDemonHostVideo() const;
  Task<> PlayIntroFlow(bool firstEntry);
  Task<> OpenAdventureFormation(bool firstEntry);
  void ResumeRun();
  void CloseForRun();
  void ShowPanel();
  void BindButtons();
  void Refresh();
  void RefreshModuleLockVisuals();
  void RefreshRedDots();

  // --- Videos and the fade
  static std::string IntroVideoPath();  // empty without a configuration
  // False if the hub was closed meanwhile.
  Task<bool> PlayStoryAsync(std::string videoPath, Story story, bool allowSkip);
  Routine PlayIntroVideoRoutine(std::string videoPath, Story story, bool allowSkip);
  void SetIntroVideoShown(bool shown, bool allowSkip);
  void StopIntroVideo();
  Routine StartBgVideo();
  void SetBgVideoPausedForIntro(bool paused);
  void PlayFadeIn();

  Ref<Button> btnReplayVideo;
  Ref<Node> btnClose, moduleGrid, deadlinePlate;
  Ref<Button> btnAdventure, btnCharacter, btnEnhance, btnTrial, btnShowdown, btnReward;
  Ref<Text> txtTrial, txtShowdown, txtDeadline, txtPhaseNotice;
  Ref<Node> imgTrialLock, imgShowdownLock;
  Ref<VideoSurface> rawBgVideo, rawIntroVideo;
  Ref<Node> introVeil;  // keeps taps from the modules during a full-screen video
  std::string bgVideoPath = "Assets/Videos/UI/Bg_SlimeAdventure.mp4";
  bool bgVideoWithAudio = false;
  float bgVideoFadeDuration = 0.35f;
  std::string demonHostVideoPath = "Assets/Videos/Story/Story_DemonHostTest.mp4";
  Ref<CanvasGroup> canvasGroup;
  float fadeInDuration = 0.25f;
  float videoPrepareTimeout = 5;

  ActivityPhase currentPhase = ActivityPhase::Active;
  RoutineRun introVideoRoutine;
  bool bgVideoPausedForIntro = false;
  bool introFlowAborted = false;
  bool nonSkippableVideoPlaying = false;
  Ref<Node> rewardRedDot, showdownRedDot, trialRedDot;
  Color trialBaseColor, showdownBaseColor, trialTextBaseColor, showdownTextBaseColor;  // as the template has them
};

}  // namespace sixfold
