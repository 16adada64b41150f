/*
 * Passes on the handle that OpenWith returns for the slot panel.
 */
#include "lucky666/screens/Lucky666Panels.h"

#include "lucky666/screens/PnlLucky666.h"
#include "shell/ui/OpenWith.h"

namespace sixfold {

OpenedPanel Lucky666Panels::Slot() { return OpenWith<PnlLucky666>(); }

}  // namespace sixfold
