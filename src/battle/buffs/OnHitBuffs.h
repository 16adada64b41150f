// What the owner's hits bring along, and what they use up.
#pragma once
#include "battle/buffs/OnHitBuff.h"

namespace sixfold::buff {

void RegisterOnHitBuffs();

}  // namespace sixfold::buff
