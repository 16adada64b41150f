#include "battle/buffs/Transformations.h"

#include "battle/buffs/BuffRegistry.h"

namespace sixfold::buff {

void RegisterTransformations() { BuffRegistry::Register<EarringRelease>(BuffId::EarringRelease); }

}  // namespace sixfold::buff
