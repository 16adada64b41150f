#include "battle/buffs/Empowers.h"

namespace sixfold::buff {

void RegisterEmpowers() {}

}  // namespace sixfold::buff
