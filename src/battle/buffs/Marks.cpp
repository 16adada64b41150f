/*
 * Looks up the marks that a given attacker has put on a target. The percentage marks share one
 * sum, and the demon mark is returned itself.
 */
#include "battle/buffs/Marks.h"

#include "battle/BattleTargetSelector.h"
#include "battle/buffs/BuffRegistry.h"

namespace sixfold::buff {
namespace {

template <class Mark>
float SumOf(const Character* attacker, const Character* target) {
  // Marks of 10 from this attacker and 20 from another give 10. The check comes first because
  // SumPercent takes a null source to mean all sources.
  return BattleTargetSelector::IsAlive(attacker) ? SumPercent<Mark>(target, attacker) : 0;
}

}  // namespace

float PreyMark::GetBonusPercent(const Character* attacker, const Character* target) {
  return SumOf<PreyMark>(attacker, target);
}
float HuntMark::GetBonusPercent(const Character* attacker, const Character* target) {
  return SumOf<HuntMark>(attacker, target);
}
float SpellbreakerMark::GetBonusPercent(const Character* attacker, const Character* target) {
  return SumOf<SpellbreakerMark>(attacker, target);
}

DemonMark* DemonMark::FindMark(const Character* attacker, const Character* target) {
  // The target must not be null. The list made here is temporary, so the returned pointer relies
  // on the target still carrying the mark.
  for (const auto& mark : target->GetBuffController().GetBuffsByType<DemonMark>())
    if (mark->IsSameSource(attacker)) return mark.Get();
  return nullptr;
}

void RegisterMarks() {
  BuffRegistry::Register<PreyMark>(BuffId::PreyMark);
  BuffRegistry::Register<HuntMark>(BuffId::HuntMark);
  BuffRegistry::Register<SpellbreakerMark>(BuffId::SpellbreakerMark);
  BuffRegistry::Register<DemonMark>(BuffId::DemonMark);
}

}  // namespace sixfold::buff
