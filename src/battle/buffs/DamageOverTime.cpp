#include "battle/buffs/DamageOverTime.h"

namespace sixfold::buff {

void RegisterDamageOverTime() {}

}  // namespace sixfold::buff
