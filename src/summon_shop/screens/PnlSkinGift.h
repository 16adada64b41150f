#pragma once
#include <optional>
#include <string>

#include "shell/MusicPause.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class CanvasGroup;
class Image;
class Text;
class VideoSurface;
struct CharacterSkinConfig;
struct SkinGiftConfig;

// Presents one skin gift on the whole screen, and hands it out.
class PnlSkinGift : public UIBase {
 public:
  void Open(const std::string& giftId);
  void OpenRedeem(const std::string& giftId);  // grants it without a press
  void OnBtnObtainClick();
  void OnBtnDisplayModeClick();
  void OnBtnCloseClick();
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;
  void BeforeDestroy() override { musicPause.reset(); }

 private:
  bool Load(const std::string& giftId);  // false: the gift is unknown, and the panel has closed
  void PreloadStaticInfo();
  Routine Introduce(bool firstTime);
  void SetControlsInteractable(bool on);
  void SetOverlayTextVisible(bool visible);
  void SetDynamicDisplay(bool dynamic);
  void ShowStatic();

  Routine PrepareVideo(std::string address, bool loop, std::string timeoutWarning);
  Routine PlayDynamicVideo();
  Routine PlaySpVideo();
  void StopDynamicVideo();
  void HideVideo();
  void OnVideoLongPress();
  void OnVideoPressEnd();

  Task<> OnRedeemSuccess();
  RoutineRun PlayRecruitReveal() const;

  Ref<CanvasGroup> canvasGroup;
  Ref<Image> imgStatic, imgSlogan, imgChaosCrystalIcon;
  Ref<Text> txtSkinName, txtCharacterName, txtChaosCrystalAmount, txtDisplayMode;
  Ref<Node> imgShade, chaosCrystalGroup, btnObtain, btnDisplayMode, longPressHint, btnClose;
  Ref<VideoSurface> rawVideo;
  float entranceDuration = 0.3f, videoPrepareTimeout = 5;

  const SkinGiftConfig* gift = nullptr;
  const CharacterSkinConfig* skin = nullptr;
  bool sloganLoaded = false, hasGiftReward = false;
  bool dynamicDisplay = false, videoLongPressActive = false;
  bool granting = false;  // stops the buttons and the long press until the panel closes
  RoutineRun dynamicVideoStart;
  std::optional<MusicPause> musicPause;  // while the dynamic video plays
};

}  // namespace sixfold
