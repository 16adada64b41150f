/*
 * Declares the rank panel: Open sets it up, the button handlers start claims and promotions, and
 * the routines play what follows. One busy flag is shared by the handlers and the routines.
 */
#pragma once
#include <vector>

#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

// The adventure rank with its five conditions. A promotion is saved before its ceremony starts.
class PnlAdventureRank : public UIBase {
 public:
  void Open();
  bool IsBusy() const { return flowBusy; }  // with the ceremony or a reward
  // The index counts from zero and is the position in condRows as well as the condition's index in
  // AdventureRankSystem.
  void OnBtnClaimClick(int index);
  void OnBtnPromoteClick();
  void OnBtnCloseClick();
  void Describe(Fields& fields) override;

 private:
  void BindClaimButtons();
  void RefreshAll();
  void RefreshCrystal();
  void LoadBadge(int rank);
  void RefreshConditions();
  void RefreshPromote();
  void SetReady(bool ready);

  Routine PlayClaim();
  Routine PlayPromoteCeremony(int newRank);
  // Starts its tweens and returns at once; a caller that needs them finished waits for
  // focusDuration itself.
  void Focus(bool onBadge);
  Routine PlayCharge();
  Routine PlayReveal(int newRank);

  Ref<CanvasGroup> canvasGroup, condGroup, promoteGroup;
  Ref<Image> imgBg, imgBadgeGlow, imgBadge, imgFlash;
  Ref<Node> badgeGroup, imgCrest, btnPromote, btnCloseGo;
  Ref<Text> txtRankName, txtChaosCrystal, txtPromote;
  std::vector<Ref<Node>> condRows;

  float entranceDuration = 0.35f;
  float breathScale = 1.06f, breathDuration = 0.8f, glowAlpha = 0.85f;
  float badgeGlowRotateSpeed = 18;  // degrees a second
  float focusDuration = 0.4f;
  Vec2 ceremonyBadgePos{0, -1000};
  float ceremonyBadgeScale = 1.4f, ceremonyBgAlpha = 0.95f;
  float chargeDuration = 1, chargeShakeStrength = 14;

  // The resting position, valid once Open has run.
  Vec2 badgeBasePos;
  // Set while PlayClaim or PlayPromoteCeremony runs.
  bool flowBusy = false;
};

}  // namespace sixfold
