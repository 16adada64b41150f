#include "slime/RegisterSlime.h"

#include "slime/screens/PnlSlimeLevelUp.h"

namespace sixfold {

void RegisterSlimeClasses() { RegisterClasses<PnlSlimeLevelUp>(); }

}  // namespace sixfold
