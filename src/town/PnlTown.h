// The town's hub: venues, features, currencies, and the gifts on offer.
#pragma once
#include "shell/UIBase.h"

namespace sixfold {

class PnlTown : public UIBase {};  // sets itself up when it is made

}  // namespace sixfold
