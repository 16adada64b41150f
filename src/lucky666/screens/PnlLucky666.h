// The slot machine in the church's cellar. The nun behind it shows how the day is going.
//   PnlLucky666.cpp       stakes, texts, the background and the rules
//   PnlLucky666_spin.cpp  the reels, a win, and the jackpot with its video
#pragma once
#include <optional>
#include <vector>

#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "lucky666/Lucky666System.h"
#include "lucky666/ReelSymbols.h"
#include "lucky666/screens/Lucky666Reel.h"
#include "shell/MusicPause.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class VideoSurface;

class PnlLucky666 : public UIBase {
 public:
  void Open();
  void OnBtnMult1Click() { SelectMult(0); }
  void OnBtnMult10Click() { SelectMult(1); }
  void OnBtnMult100Click() { SelectMult(2); }
  void OnBtnStartClick();
  Task<> OnBtnDetailClick();
  void OnBtnCloseClick();
  void Describe(Fields& fields) override;

 protected:
  void BeforeDestroy() override;

 private:
  std::optional<int> SessionToday();  // without network time it says so and closes the panel
  void Refresh(bool advanceBackgroundState);
  void RefreshBackground(int today, bool advanceState);
  void RefreshDiscount(int today);
  void RefreshLockText(bool locked);
  void RefreshCost(int today);
  void RefreshMultButtons();
  void SelectMult(int index);

  void CacheReelIcons();
  Routine PlaySpin(Lucky666SpinResult result, int goldAfterPayment);
  void PullLever();
  void ShowReels(bool shown);
  void OnSpinMaskClick();
  Routine ScrollReels(ReelSymbols::Line finals);
  Routine PlayWinPresentation(bool jackpot);
  Routine PlaySixCelebration();
  Routine PrepareSixVideo();
  Routine PlaySixVideo(RoutineRun preparation);
  Task<> LeaveSixVideo();

  Ref<CanvasGroup> canvasGroup;
  Ref<Image> imgBg, imgFlash;
  Ref<Text> txtDiscount, txtStatIn, txtStop, txtCost, txtGold;
  Ref<Node> statPanel, txtClover, btnStart, txtStart, imgSpinning, multPanel, imgLever, imgSpinMask, reelPanel, txtSix;
  std::vector<Ref<Image>> multButtons;  // by multiplier index
  std::vector<Ref<Lucky666Reel>> reels;
  float fadeInDuration = 0.35f, stopBreathDuration = 1.1f;
  Color multSelectedColor{0.85f, 0.65f, 0.2f, 0.95f}, multNormalColor{0.2f, 0.18f, 0.28f, 0.9f};
  float reelScrollSpeed = 2600, reelBaseDuration = 1.2f, reelStagger = 0.7f, landBounceDuration = 0.28f;
  float winPunchScale = 0.35f;

  int selectedMultIndex = 0;
  Color costDefaultColor;
  std::optional<int> displayedBackgroundState;
  bool spinning = false, skipRequested = false;
  std::optional<double> skippableFrom;   // game time; only a miss can be cut short
  Ref<VideoSurface> sixVideo;            // created for the first jackpot
  std::optional<MusicPause> musicPause;  // from the video's start until the screen is black
};

}  // namespace sixfold
