#pragma once
#include <optional>

#include "data/Enums.h"
#include "slime/screens/SlimeBossPanel.h"

namespace sixfold {

// The six trials, one at a time.
class PnlSlimeTrial : public SlimeBossPanel {
 public:
  void Open(std::optional<AttributeKey> focus);  // without a focus, the first trial
  AttributeKey CurTrial() const;
  void OnBtnPrevClick();
  void OnBtnNextClick();
  void OnBtnChallengeClick();
  void Describe(Fields& fields) override;

 private:
  void Refresh() override;
  void Turn(int step);

  Ref<Text> txtTitle;
  Ref<Node> btnPrev, btnNext;
  int curIndex = 0;
};

}  // namespace sixfold
