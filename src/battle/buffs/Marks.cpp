#include "battle/buffs/Marks.h"

#include "battle/buffs/BuffRegistry.h"

namespace sixfold::buff {

float HuntMark::GetBonusPercent(const Character*, const Character*) { return 0; }
float PreyMark::GetBonusPercent(const Character*, const Character*) { return 0; }
float SpellbreakerMark::GetBonusPercent(const Character*, const Character*) { return 0; }
DemonMark* DemonMark::FindMark(const Character*, const Character*) { return nullptr; }

void RegisterMarks() {
  BuffRegistry::Register<HuntMark>(BuffId::HuntMark);
  BuffRegistry::Register<PreyMark>(BuffId::PreyMark);
  BuffRegistry::Register<SpellbreakerMark>(BuffId::SpellbreakerMark);
  BuffRegistry::Register<DemonMark>(BuffId::DemonMark);
}

}  // namespace sixfold::buff
