// The crystal scene before a new player's first steps.
#pragma once
#include "shell/ui/UIBase.h"

namespace sixfold {

class PnlPrologue : public UIBase {
 public:
  void Open() {}
};

}  // namespace sixfold
