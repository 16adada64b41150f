#pragma once
#include "shell/ui/UIBase.h"

namespace sixfold {

// The title's three buttons.
class PnlTitle : public UIBase {
 public:
  void OnBtnStartClick();  // goes on with the saved game, or begins in the town
  Task<> OnBtnCloudSaveClick();
  void OnBtnFeedbackClick();
  void Describe(Fields& fields) override;
};

}  // namespace sixfold
