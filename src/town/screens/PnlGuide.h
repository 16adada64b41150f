// The guides' overlay: a mask that can dim the screen and leave a hole over one control, a speech bubble, and a skip
// button. GuideManager drives it.
#pragma once
#include <string>
#include <vector>

#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "shell/ui/UIBase.h"
#include "town/screens/GuideMaskGraphic.h"

namespace sixfold {

class PnlGuide : public UIBase {
 public:
  // Only the target can be pressed: other controls that reach into the hole are muted until the mask changes.
  void ShowHoleMask(const Node& target, float padding);
  void UpdateHole(const Node& target, float padding);
  void ShowFullMask(bool dimmed);  // blocks every touch, dimmed or not
  void HideMask();
  void HideAll();
  bool IsScreenPointInHole(Vec2 screenPoint) const { return mask && mask->IsScreenPointInHole(screenPoint); }

  // One tap for each line; the dimmed mask stays afterwards. A null portrait selects the template's.
  Routine PlayBubble(const Sprite* portrait, std::vector<std::string> lines, float drop = 0);

  void SetSkipAllowed(bool allowed);
  void OnBtnSkipClick();
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;
  void LateUpdate() override;
  void BeforeDestroy() override;

 private:
  bool IsShowing() const;
  void ShowMask(float darkness);
  void MuteHoleIntruders(const Node& target, float padding);
  void RestoreMutedGraphics();
  void StartGlowBreath();
  void StopGlowBreath();
  void RefreshSkipButton();
  void PlaceSkipButton();
  void PlaceToast(Node& toast) const;
  Routine WaitClick();
  void PlayBubbleEntrance();
  void PlayLineAdvance();
  void SetLineText(std::string line);
  void HideBubble();
  void KillBubbleTweens();

  Ref<GuideMaskGraphic> mask;
  Ref<CanvasGroup> bubbleGroup;
  Ref<Image> imgGlow, imgPortrait, imgBubble;
  Ref<Text> txtBubble;
  Ref<Node> btnSkip;
  Color maskColor{0, 0, 0, 0.6f};
  float glowSizeScale = 1.3f, breathScale = 1.15f, breathDuration = 0.6f;
  float bubbleEnterFade = 0.25f, bubblePopScale = 0.7f, bubblePopDuration = 0.35f;
  float portraitRise = 60, linePunchScale = 0.04f, lineFadeDuration = 0.15f;

  Tween glowTween, lineTextTween;
  const Sprite* defaultPortrait = nullptr;
  Vec2 baseBubblePos, basePortraitPos, baseSkipPos;
  std::vector<Ref<Graphic>> mutedGraphics;
  bool skipAllowed = false;
};

}  // namespace sixfold
