#include "battle/buffs/OnHitBuffs.h"

namespace sixfold::buff {

void RegisterOnHitBuffs() {}

}  // namespace sixfold::buff
