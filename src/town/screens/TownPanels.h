// Opens the town's venues, each over its own backdrop, and the rewards that come by themselves.
#pragma once
#include <string>
#include <vector>

#include "data/LootEntry.h"
#include "shell/ui/OpenedPanel.h"

namespace sixfold {

class TownPanels {
 public:
  static OpenedPanel Dialogue(std::string dialogueId);  // a venue's keeper, with the venue's music
  static OpenedPanel TavernBounty();                    // the bounty board, over the tavern's backdrop
  // For news that must not lie over a panel, a guide or a fight: completes when the player looks at the town itself,
  // now or at a later visit. False at the title, where another game may begin.
  static Task<bool> WaitForView();
  static Task<> Reward(std::vector<LootEntry> loot);  // then shows what has been granted already
};

}  // namespace sixfold
