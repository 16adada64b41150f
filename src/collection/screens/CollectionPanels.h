// Opens the panels of the collection for other folders, which then need not include them.
#pragma once
#include <string>

#include "data/Enums.h"
#include "shell/ui/OpenedPanel.h"

namespace sixfold {

SIXFOLD_ENUM(TrinketMode, Craft, Upgrade, Exchange)

class CollectionPanels {
 public:
  static OpenedPanel Codex();
  static OpenedPanel Library();
  static OpenedPanel Trinkets(TrinketMode mode);
  static OpenedPanel TrinketPick(std::string servantUid);
  static OpenedPanel Tomb();
  static OpenedPanel Blessings();
  static OpenedPanel Donation();
};

}  // namespace sixfold
