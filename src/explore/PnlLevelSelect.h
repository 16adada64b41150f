// Where to: the levels on a wheel, by day and by night, with their stars and rewards; then off, or a sweep, or an idle
// run.
#pragma once
#include "shell/UIBase.h"

namespace sixfold {

class PnlLevelSelect : public UIBase {
 public:
  Task<> Open();
};

}  // namespace sixfold
