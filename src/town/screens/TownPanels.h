// Opens the town's venues, each over its own backdrop.
#pragma once
#include <string>

#include "shell/ui/OpenedPanel.h"

namespace sixfold {

class TownPanels {
 public:
  static OpenedPanel Dialogue(std::string dialogueId);  // a venue's keeper, with the venue's music
  static OpenedPanel TavernBounty();                    // the bounty board, over the tavern's backdrop
};

}  // namespace sixfold
