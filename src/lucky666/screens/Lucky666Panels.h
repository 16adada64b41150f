// Opens the panels of the slot game for other folders, which then need not include them.
#pragma once
#include "shell/ui/OpenedPanel.h"

namespace sixfold {

class Lucky666Panels {
 public:
  static OpenedPanel Slot();
};

}  // namespace sixfold
