#pragma once
#include <vector>

#include "challenges/screens/ChallengePanel.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace sixfold {

class CelBounty;
struct BountySlotSave;

// The bounty board: three cards, the repost button, and the enemies of a challenge before it starts.
class PnlBounty : public ChallengePanel {
 public:
  void Open();
  Task<> OnBtnRefreshClick();
  void OnBtnFightClick();
  void OnBtnCancelClick();
  void OnBtnCloseClick();
  void Describe(Fields& fields) override;

 private:
  void RebuildCards();
  void FillCard(CelBounty& card, const BountySlotSave& slot, int index);
  void RefreshCrystal();
  void OnCardAction(int index);
  Routine TryClaim(int index, BountySlotSave slot);
  Routine ExecuteClaim(int index);
  void ShowConfirm(int index, const BountySlotSave& slot);
  void HideConfirm();

  Ref<CanvasGroup> canvasGroup, confirmGroup;
  Ref<Node> cardContainer;
  Ref<Text> txtCrystal, txtRefresh, txtConfirmTitle;
  std::vector<Ref<Node>> confirmSlots;
  float entranceDuration = 0.35f, cardStagger = 0.08f, confirmFadeDuration = 0.25f;
  float wantedPortraitScale = 1.3f;

  std::vector<Ref<CelBounty>> cards;
  Color refreshNormalColor = kWhite;  // as the template has it
  bool flowBusy = false;              // a claim's reward is shown
  int pendingFightSlot = -1;          // whose confirmation is shown
};

}  // namespace sixfold
