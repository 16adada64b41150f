// Buffs that follow who else stands on the field.
#pragma once
#include "battle/buffs/Buff.h"

namespace sixfold::buff {

void RegisterAuras();

}  // namespace sixfold::buff
