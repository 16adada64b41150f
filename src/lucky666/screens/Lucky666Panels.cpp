#include "lucky666/screens/Lucky666Panels.h"

namespace sixfold {

OpenedPanel Lucky666Panels::Slot() { return UnbuiltPanel(); }

}  // namespace sixfold
