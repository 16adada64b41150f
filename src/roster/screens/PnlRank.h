// Rank-ups of humans and chaos beings, and chaos essence. A human is filled with crystal by the slider, a chaos being
// needs a shadow; a tap on the portrait then ranks up, and the ceremony shows the result.
#pragma once
#include <memory>
#include <string>

#include "engine/ui/Controls.h"
#include "roster/screens/RankCeremony.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class CharacterWheel;
class Servant;

class PnlRank : public UIBase {
 public:
  void Open(const std::string& uid);  // selects that character, else the first
  Task<> OnBtnEssenceClick();
  Task<> OnBtnEssenceRefundClick();
  void Describe(Fields& fields) override;

 private:
  std::shared_ptr<Servant> Current() const;
  void BindControls();
  void RefreshSelection();
  void LoadPortrait(const Servant& servant);
  void RefreshRankInfo(const Servant& servant);
  void RefreshCrystalArea(const Servant& servant);
  void OnSliderChanged(float value);
  void UpdateInvestVisual(const Servant& servant, int invest);
  void RefreshShadowArea(const Servant& servant);
  void RefreshEssence();
  void SetRankReady(bool value);

  void OnPortraitClick();
  void DoUseEssence(std::shared_ptr<Servant> servant);
  void DoRefundEssence(Servant& servant);
  Routine PlayCeremony(std::shared_ptr<Servant> servant, RankCeremony::Standing before);

  Ref<CanvasGroup> group;
  Ref<Image> imgBg;
  Ref<Node> regularUi, selectionRoot, txtEmpty;  // the ceremony hides `regularUi`
  Ref<Button> btnClose, btnLeft, btnRight;
  Ref<CharacterWheel> wheel;
  Ref<Text> txtName, txtLevel, txtRankInfo;
  std::vector<Ref<Image>> rankStars;
  Ref<Node> portraitRoot;
  Ref<Image> imgGlow, imgSilhouette, imgPortrait;
  Ref<Button> btnPortrait;
  Ref<Node> crystalRoot;
  Ref<Slider> slider;
  Ref<Text> txtInvest, txtHold;
  Ref<Node> shadowRoot;
  Ref<Button> btnShadow;
  Ref<Image> imgShadowHead, imgChaosShadow;
  Ref<Text> txtShadowCount;
  Ref<Text> txtEssenceCount;
  Ref<Node> essenceIcon, btnEssenceRefundRoot;
  Ref<RankCeremony> ceremony;
  float breathScale = 1.04f, breathDuration = 0.9f, glowAlpha = 0.85f;
  float portraitScale = 0.8f, introDuration = 0.35f, bgVideoFadeDuration = 0.6f;

  bool rankReady = false;   // a tap on the portrait ranks up
  bool performing = false;  // a ceremony is running
  double nextLockTipTime = 0;
  Tween essencePulse;
};

}  // namespace sixfold
