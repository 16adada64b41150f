#include "battle/buffs/HitReactions.h"

#include "battle/buffs/BuffRegistry.h"

namespace sixfold::buff {

void CounterStance::TriggerCounter(Character*) {}
void DamageReflect::Reflect(Character*, int) {}
void Charged::TriggerShock(Character*) {}

void RegisterHitReactions() {
  BuffRegistry::Register<CounterStance>(BuffId::CounterStance);
  BuffRegistry::Register<DamageReflect>(BuffId::DamageReflect);
  BuffRegistry::Register<Charged>(BuffId::Charged);
}

}  // namespace sixfold::buff
