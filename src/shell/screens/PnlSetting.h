// Volumes, mutes, and whether SP skills show videos. Changes apply immediately.
#pragma once
#include "shell/ui/UIBase.h"

namespace sixfold {

class CanvasGroup;
class Image;
class Slider;

class PnlSetting : public UIBase {
 public:
  void Open();
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;
  void BeforeDestroy() override;

 private:
  void Refresh();
  void RefreshMuteMarks();
  void OnMusicVolumeChanged(float value);
  void OnSoundVolumeChanged(float value);
  void OnBtnMusicMuteClick();
  void OnBtnSoundMuteClick();
  void OnBtnSkipSpClick();
  void OnBtnCloseClick();

  Ref<CanvasGroup> canvasGroup;
  Ref<Slider> sliderMusic, sliderSound;
  Ref<Image> imgMusicCheck, imgSoundCheck, imgSkipSpCheck;
  float fadeInDuration = 0.25f;
  bool refreshing = false;  // true while the panel itself sets the sliders
};

}  // namespace sixfold
