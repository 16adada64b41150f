#include "battle/buffs/Auras.h"

namespace sixfold::buff {

void RegisterAuras() {}

}  // namespace sixfold::buff
