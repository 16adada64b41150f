// The result type of the functions through which a feature opens its panels for other folders (`RosterPanels` and so
// on).
//
//   const Ref<UIBase> shop = co_await SummonShopPanels::ChaosShop();
//   if (shop) shop->Closed.Add(this, [this] { RefreshTickets(); });
#pragma once
#include "engine/core/Flow.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

// Completes once the panel exists and its `Open` has been called. Fails if the panel cannot be created.
using OpenedPanel = Task<Ref<UIBase>>;

}  // namespace sixfold
