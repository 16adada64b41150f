#include "explore/PnlBag.h"

namespace sixfold {

void PnlBag::Open() {}

}  // namespace sixfold
