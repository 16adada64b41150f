#pragma once
#include "slime/screens/SlimeBossPanel.h"

namespace sixfold {

// The showdown against the demon host, and its daily reward.
class PnlSlimeShowdown : public SlimeBossPanel {
 public:
  void Open();
  void OnBtnChallengeClick();
  void OnBtnClaimClick();
  void Describe(Fields& fields) override;

 private:
  void Refresh() override;
  Task<> DoClaimDailyReward();

  Ref<Button> btnClaim;
  Ref<Text> txtClaim;
};

}  // namespace sixfold
