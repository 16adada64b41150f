/*
 * Open has nothing to wait for and simply completes.
 */
#include "explore/PnlLevelSelect.h"

namespace sixfold {

Task<> PnlLevelSelect::Open() { co_return; }

}  // namespace sixfold
