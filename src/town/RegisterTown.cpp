#include "town/RegisterTown.h"

#include "summon_shop/CelGift.h"
#include "town/PnlTown.h"
#include "town/TownScene.h"

namespace sixfold {

void RegisterTownClasses() { RegisterClasses<TownScene, PnlTown, CelGift>(); }

}  // namespace sixfold
