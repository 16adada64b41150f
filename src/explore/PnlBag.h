#pragma once
#include "shell/UIBase.h"

namespace sixfold {

// The backpack on the way: what is in it, and its use.
class PnlBag : public UIBase {
 public:
  void Open();
};

}  // namespace sixfold
