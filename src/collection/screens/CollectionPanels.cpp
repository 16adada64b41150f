#include "collection/screens/CollectionPanels.h"

#include "collection/screens/PnlBlessing.h"
#include "collection/screens/PnlCodex.h"
#include "collection/screens/PnlDonate.h"
#include "collection/screens/PnlLibrary.h"
#include "collection/screens/PnlTomb.h"
#include "collection/screens/PnlTrinket.h"
#include "collection/screens/PnlTrinketPick.h"
#include "shell/UIManager.h"

namespace sixfold {
namespace {

template <class Panel, class... Args>
OpenedPanel Open(Args... args) {
  const Ref<Panel> panel = co_await UIManager::OpenPanel<Panel>();
  panel->Open(std::move(args)...);
  co_return Ref<UIBase>(panel);
}

}  // namespace

OpenedPanel CollectionPanels::Codex() { return Open<PnlCodex>(); }
OpenedPanel CollectionPanels::Library() { return Open<PnlLibrary>(); }
OpenedPanel CollectionPanels::Trinkets(TrinketMode mode) { return Open<PnlTrinket>(mode); }
OpenedPanel CollectionPanels::TrinketPick(std::string servantUid) {
  return Open<PnlTrinketPick>(std::move(servantUid));
}
OpenedPanel CollectionPanels::Tomb() { return Open<PnlTomb>(); }
OpenedPanel CollectionPanels::Blessings() { return Open<PnlBlessing>(); }
OpenedPanel CollectionPanels::Donation() { return Open<PnlDonate>(); }

}  // namespace sixfold
