// Buffs that raise several attributes by rules of their own.
#pragma once
#include "battle/buffs/Buff.h"

namespace sixfold::buff {

void RegisterEmpowers();

}  // namespace sixfold::buff
