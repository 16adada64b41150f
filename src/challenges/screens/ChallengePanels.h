// Opens the panels of the challenges for other folders, which then need not include them.
#pragma once
#include "shell/ui/OpenedPanel.h"

namespace sixfold {

class ChallengePanels {
 public:
  static OpenedPanel AdventureRank();
  static OpenedPanel Bounty();
  static OpenedPanel Arena();
  static OpenedPanel Trial();
};

}  // namespace sixfold
