/*
 * Turns each request into the opening of one panel type and returns the OpenedPanel for it. Only
 * the transfer is a coroutine, because it has a further step once its panel exists.
 */
#include "roster/screens/RosterPanels.h"

#include "roster/screens/PnlBatchRelease.h"
#include "roster/screens/PnlCharacter.h"
#include "roster/screens/PnlFusion.h"
#include "roster/screens/PnlRank.h"
#include "roster/screens/PnlWarehouse.h"
#include "shell/ui/OpenWith.h"

namespace sixfold {

OpenedPanel RosterPanels::Characters() { return OpenWith<PnlCharacter>(); }

OpenedPanel RosterPanels::Rank(std::string uid) { return OpenWith<PnlRank>(std::move(uid)); }

OpenedPanel RosterPanels::Fusion(FusionMode mode, std::string mainUid) {
  return OpenWith<PnlFusion>(mode, std::move(mainUid));
}

OpenedPanel RosterPanels::BatchRelease() { return OpenWith<PnlBatchRelease>(); }

OpenedPanel RosterPanels::Warehouse() { return OpenWith<PnlWarehouse>(); }

OpenedPanel RosterPanels::WarehouseTransfer() {
  const Ref<PnlWarehouse> panel = co_await UIManager::OpenPanel<PnlWarehouse>();
  // The transfer view is opened through the panel itself, so this has to wait until the await has
  // produced it.
  panel->OpenTransfer();
  co_return Ref<UIBase>(panel);
}

}  // namespace sixfold
