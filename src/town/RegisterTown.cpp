#include "town/RegisterTown.h"

#include "town/PnlTown.h"
#include "town/TownScene.h"

namespace sixfold {

void RegisterTownClasses() { RegisterClasses<TownScene, PnlTown>(); }

}  // namespace sixfold
