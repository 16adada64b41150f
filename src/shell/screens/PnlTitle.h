#pragma once
#include "shell/ui/UIBase.h"

namespace sixfold {

// The title's three buttons.
class PnlTitle : public UIBase {
 public:
  void OnBtnStartClick();  // continues the saved game, or starts in the town
  Task<> OnBtnCloudSaveClick();
  void OnBtnFeedbackClick();
  void Describe(Fields& fields) override;
};

}  // namespace sixfold
