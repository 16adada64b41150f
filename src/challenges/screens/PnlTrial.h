#pragma once
#include <vector>

#include "challenges/screens/ChallengePanel.h"
#include "engine/ui/Controls.h"

namespace sixfold {

// The demon trial: today's element and ticket, the grades, and the next one-time reward. The trial's formation is the
// active party while it is open.
class PnlTrial : public ChallengePanel {
 public:
  void Open();
  void OnBtnFormationClick();
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;

 private:
  void RefreshAll();
  void RefreshTicket();
  std::string PriceText(bool inChaosCrystal) const;
  void RefreshElement();
  void RefreshBestRecord();
  void RefreshGradeTable();
  void RefreshGradeClaim();
  void SetUseChaos(bool selected);

  void OnUseChaosToggle();
  Routine OnGradeClaimClicked();
  Routine OnEnterClicked();
  void OnBtnCloseClick();

  Ref<Text> txtTicketStatus, txtTicketCost, txtTicketCostChaos, txtElementToday, txtBestRecord;
  Ref<Text> txtGradeClaimName, txtGradeClaimCount;
  std::vector<Ref<Text>> weekElementTexts, gradeRewardRows;
  Ref<Image> imgUseChaosBox, imgElementToday;
  Ref<Node> imgTicketCostIcon, imgTicketCostChaosIcon, imgUseChaosCheck, gradeClaimRoot;
  Ref<Button> btnUseChaos, btnEnter, btnGradeClaim, btnClose;

  Color checkBoxOffColor = kWhite;  // as the template has it
  bool useChaosSelected = false;
  bool isClaimBreathing = false;
  bool gradeClaimBusy = false;  // a claim's reward is shown
};

}  // namespace sixfold
