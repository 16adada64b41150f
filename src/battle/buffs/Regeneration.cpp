#include "battle/buffs/Regeneration.h"

namespace sixfold::buff {

void RegisterRegeneration() {}

}  // namespace sixfold::buff
