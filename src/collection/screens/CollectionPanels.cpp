/*
 * Maps each function to the panel class that OpenWith is to open. The panels' headers are included
 * here and not in the header, so callers depend only on OpenedPanel and the enums.
 */
#include "collection/screens/CollectionPanels.h"

#include "collection/screens/PnlBlessing.h"
#include "collection/screens/PnlCodex.h"
#include "collection/screens/PnlDonate.h"
#include "collection/screens/PnlLibrary.h"
#include "collection/screens/PnlTomb.h"
#include "collection/screens/PnlTrinket.h"
#include "collection/screens/PnlTrinketPick.h"
#include "shell/ui/OpenWith.h"

namespace sixfold {

OpenedPanel CollectionPanels::Codex() { return OpenWith<PnlCodex>(); }
OpenedPanel CollectionPanels::Library() { return OpenWith<PnlLibrary>(); }
OpenedPanel CollectionPanels::Trinkets(TrinketMode mode) { return OpenWith<PnlTrinket>(mode); }
OpenedPanel CollectionPanels::TrinketPick(std::string servantUid) {
  // The uid is taken by value and moved on, so the opening does not depend on the caller's string.
  return OpenWith<PnlTrinketPick>(std::move(servantUid));
}
OpenedPanel CollectionPanels::Tomb() { return OpenWith<PnlTomb>(); }
OpenedPanel CollectionPanels::Blessings() { return OpenWith<PnlBlessing>(); }
OpenedPanel CollectionPanels::Donation() { return OpenWith<PnlDonate>(); }

}  // namespace sixfold
