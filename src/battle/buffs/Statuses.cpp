#include "battle/buffs/Statuses.h"

#include "battle/buffs/BuffRegistry.h"

namespace sixfold::buff {

void RegisterStatuses() { BuffRegistry::Register<ElectricStatus>(BuffId::ElectricStatus); }

}  // namespace sixfold::buff
