/*
 * Registers the bleeding buffs so that Buff::Create can make them by id.
 */
#include "battle/buffs/Bleeding.h"

#include "battle/buffs/BuffRegistry.h"

namespace sixfold::buff {

void RegisterBleeding() {
  BuffRegistry::Register<Bleed>(BuffId::Bleed);
  BuffRegistry::Register<BloodThirst>(BuffId::BloodThirst);
}

}  // namespace sixfold::buff
