#include "battle/buffs/Controls.h"

#include "battle/buffs/BuffRegistry.h"

namespace sixfold::buff {

void RegisterControls() {
  BuffRegistry::Register<Taunt>(BuffId::Taunt);
  BuffRegistry::Register<Sleep>(BuffId::Sleep);
  BuffRegistry::Register<Strangle>(BuffId::Strangle);
}

}  // namespace sixfold::buff
