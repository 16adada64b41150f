#pragma once
#include <string>

#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

// The base of the trial and showdown panels: a host on his stage, the rules, the points to win, and the way into the
// battle. The parent panel is the hub.
class SlimeBossPanel : public UIBase {
 public:
  void OnBtnFormationClick();
  void OnBtnCloseClick();
  void Describe(Fields& fields) override;

 protected:
  virtual void Refresh() = 0;
  void Enter();                                             // refreshes and fades in
  bool ShowUnlocked(bool unlocked, std::string lockedTip);  // the content or the tip; returns `unlocked`
  void FillPortrait(const std::string& bossId);
  void FillReward(int points);  // 0 hides the reward
  // Takes the result of a `TryStartChallenge`: shows a refusal, or closes the hub and this panel.
  void OnChallengeTried(const std::string& refusal);

  Ref<Text> txtStage, txtRule, txtChallenge;
  Ref<Button> btnChallenge;

 private:
  Task<> EditFormation();
  void CloseScreensForBattle();

  Ref<CanvasGroup> canvasGroup;
  Ref<Text> txtLockedTip, txtEnemyName;
  Ref<Node> contentContainer, rewardGroup, rewardContainer;
  Ref<Image> imgPortrait;
  float entranceDuration = 0.35f;
  float portraitScale = 0.75f;
};

}  // namespace sixfold
