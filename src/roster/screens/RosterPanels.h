// Opens the panels of the roster for other folders, which then need not include them.
#pragma once
#include <string>

#include "data/Enums.h"
#include "shell/ui/OpenedPanel.h"

namespace sixfold {

SIXFOLD_ENUM(FusionMode, Fuse, Purify, Inherit, Promote)

class RosterPanels {
 public:
  static OpenedPanel Characters();
  static OpenedPanel Rank(std::string uid = {});                         // with a uid, that character is selected
  static OpenedPanel Fusion(FusionMode mode, std::string mainUid = {});  // with a uid, that monster is the main
  static OpenedPanel BatchRelease();
  static OpenedPanel Warehouse();
  static OpenedPanel WarehouseTransfer();  // between warehouse and backpack
};

}  // namespace sixfold
