/*
 * Joins a slider, a portrait that fills up and a coin animation in one panel. Slider changes only
 * repaint the preview; the donate button commits the amount and starts a routine that locks the
 * controls until it ends.
 */
#pragma once
#include "collection/screens/DevotionLabels.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

// Donations to the church. The portrait fills with the progress; a donation is saved before its coins start to fly.
class PnlDonate : public UIBase {
 public:
  void Open();
  void OnBtnDonateClick();
  void OnBtnCloseClick();
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;

 private:
  void Refresh();
  void OnSliderChanged(float value);
  void SetControlsEnabled(bool enabled);
  void SetPortrait(const Sprite* sprite);
  void SetReadyLook(bool ready);

  Routine PlayDonation(bool leveledUp);
  void LaunchCoin(int index, int count);
  void OnCoinArrived(Node* coin, int count);
  Routine PlayLevelUp();

  Ref<CanvasGroup> canvasGroup;
  Ref<Node> portraitRoot, imgCoinTemplate;
  Ref<Image> imgSilhouette, imgPortrait, imgPortraitWhite, imgGlow;
  DevotionLabels labels;
  Ref<Slider> slider;
  Ref<Text> txtAmount;
  Ref<Button> btnDonate;
  // Optional: without it the level-up keeps the current portrait.
  SpriteRef spriteBow;

  float fadeInDuration = 0.25f;
  float breathScale = 1.03f, breathDuration = 1.2f, glowAlpha = 0.5f;
  int coinCount = 24;
  // Delay between coins and flight time are in seconds; the arc offset is a distance in the panel.
  float coinStagger = 0.06f, coinFlyDuration = 0.7f, coinArcOffset = 200, coinShakeStrength = 10;
  float whiteRecoverDuration = 0.5f, bowPunchScale = 0.12f;

  const Sprite* portraitNormal = nullptr;
  // Set while PlayDonation runs; blocks further donations and the ready look.
  bool playing = false;
  // Reset for each donation; its share of the launched coins sets the white layer's alpha.
  int coinsArrived = 0;
  double nextGoldTipTime = 0;  // real time
};

}  // namespace sixfold
