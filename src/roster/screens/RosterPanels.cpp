#include "roster/screens/RosterPanels.h"

namespace sixfold {

OpenedPanel RosterPanels::Characters() { return UnbuiltPanel(); }

OpenedPanel RosterPanels::Rank() { return UnbuiltPanel(); }

OpenedPanel RosterPanels::Fusion(FusionMode, std::string) { return UnbuiltPanel(); }

OpenedPanel RosterPanels::BatchRelease() { return UnbuiltPanel(); }

OpenedPanel RosterPanels::Warehouse() { return UnbuiltPanel(); }

OpenedPanel RosterPanels::WarehouseTransfer() { return UnbuiltPanel(); }

}  // namespace sixfold
