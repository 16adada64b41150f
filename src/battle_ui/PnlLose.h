#pragma once
#include "shell/ui/UIBase.h"

namespace sixfold {

// After a lost battle: back to the map, or to the town.
class PnlLose : public UIBase {
 public:
  void OnBtnLoseClick();  // retreats to the map
  void OnBtnBackClick();  // to the town
  void Describe(Fields& fields) override;
};

}  // namespace sixfold
