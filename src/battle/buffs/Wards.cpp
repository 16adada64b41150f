#include "battle/buffs/Wards.h"

#include "battle/buffs/BuffRegistry.h"

namespace sixfold::buff {

int DamageBlock::TryConsume(Character*, int damage) { return damage; }
bool DeathWard::TryConsume(Character*) { return false; }
bool ReviveWard::TryConsume(Character*) { return false; }
void LifeBloom::TryTrigger(Character*) {}
void FeignDeathWatch::TryTrigger(Character*) {}

void RegisterWards() {
  BuffRegistry::Register<DamageBlock>(BuffId::DamageBlock);
  BuffRegistry::Register<DeathWard>(BuffId::DeathWard);
  BuffRegistry::Register<ReviveWard>(BuffId::ReviveWard);
  BuffRegistry::Register<LifeBloom>(BuffId::LifeBloom);
  BuffRegistry::Register<FeignDeathWatch>(BuffId::FeignDeathWatch);
}

}  // namespace sixfold::buff
