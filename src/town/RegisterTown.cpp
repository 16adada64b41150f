#include "town/RegisterTown.h"

#include "town/screens/PnlTown.h"
#include "town/screens/TownScene.h"

namespace sixfold {

void RegisterTownClasses() { RegisterClasses<TownScene, PnlTown>(); }

}  // namespace sixfold
