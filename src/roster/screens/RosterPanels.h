// Opens the panels of the roster for other folders, which then need not include them.
#pragma once
#include "data/Enums.h"
#include "shell/ui/OpenedPanel.h"

namespace sixfold {

SIXFOLD_ENUM(FusionMode, Fuse, Purify, Inherit, Promote)

class RosterPanels {
 public:
  static OpenedPanel Characters();
  static OpenedPanel Rank();
  static OpenedPanel Fusion(FusionMode mode);
  static OpenedPanel Warehouse();
  static OpenedPanel WarehouseTransfer();  // between warehouse and backpack
};

}  // namespace sixfold
