// Buffs that heal, give SP or act when their owner's turn begins.
#pragma once
#include "battle/buffs/Buff.h"

namespace sixfold::buff {

void RegisterRegeneration();

}  // namespace sixfold::buff
