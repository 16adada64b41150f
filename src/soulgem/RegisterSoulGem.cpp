#include "soulgem/RegisterSoulGem.h"

#include "soulgem/screens/CelSoulGem.h"
#include "soulgem/screens/PnlSoulGem.h"

namespace sixfold {

void RegisterSoulGemClasses() { RegisterClasses<CelSoulGem, PnlSoulGem>(); }

}  // namespace sixfold
