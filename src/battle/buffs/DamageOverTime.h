// Debuffs that hurt their owner round after round.
#pragma once
#include "battle/buffs/Buff.h"

namespace sixfold::buff {

void RegisterDamageOverTime();

}  // namespace sixfold::buff
