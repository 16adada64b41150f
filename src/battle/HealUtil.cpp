#include "battle/HealUtil.h"

namespace sixfold {

int HealUtil::ResolveAmount(const Character*, std::string_view param) { return ParseInt(param).value_or(0); }
int HealUtil::ApplyElementBonus(const Character*, int amount, ElementType) { return amount; }
int HealUtil::ApplyBoost(const Character*, int baseAmount, bool& isCrit) {
  isCrit = false;
  return baseAmount;
}
int HealUtil::HealTarget(Character* target, int amount, bool, Character*) {
  if (!target || !target->IsAlive() || amount <= 0) return 0;
  const int before = target->BattleAttributes().hp;
  target->BattleAttributes().SetHp(AddSaturated(before, amount));
  return target->BattleAttributes().hp - before;
}
void HealUtil::PlayHealingEffect(Character*) {}

}  // namespace sixfold
