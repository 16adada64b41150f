#include "battle/buffs/Passives.h"

#include "battle/buffs/BuffRegistry.h"

namespace sixfold::buff {

float GaleBlessing::GetBonusPercent(const DamageInfo&) { return 0; }
float HardSkin::GetReductionPercent(const Character*) { return 0; }
float SmoothSkin::GetReductionPercent(const Character*) { return 0; }
float KillGoldBonus::GetBonusPercent(const Character*) { return 0; }
void DeathHarvest::TryGainSp(Character*) {}

void RegisterPassives() {
  BuffRegistry::Register<GaleBlessing>(BuffId::GaleBlessing);
  BuffRegistry::Register<HardSkin>(BuffId::HardSkin);
  BuffRegistry::Register<SmoothSkin>(BuffId::SmoothSkin);
  BuffRegistry::Register<KillGoldBonus>(BuffId::WealthPursuit, BuffId::GoldFortune);
  BuffRegistry::Register<DeathHarvest>(BuffId::DeathHarvest);
}

}  // namespace sixfold::buff
