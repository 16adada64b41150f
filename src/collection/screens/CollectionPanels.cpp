#include "collection/screens/CollectionPanels.h"

namespace sixfold {

OpenedPanel CollectionPanels::Codex() { return UnbuiltPanel(); }

OpenedPanel CollectionPanels::Library() { return UnbuiltPanel(); }

OpenedPanel CollectionPanels::Trinkets(TrinketMode) { return UnbuiltPanel(); }

OpenedPanel CollectionPanels::Tomb() { return UnbuiltPanel(); }

OpenedPanel CollectionPanels::Blessings() { return UnbuiltPanel(); }

OpenedPanel CollectionPanels::Donation() { return UnbuiltPanel(); }

}  // namespace sixfold
