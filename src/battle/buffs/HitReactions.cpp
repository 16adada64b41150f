/*
 * Answers a hit by acting on the attacker, with the buff's owner as the source. Counter and
 * reflected damage can't crit and are marked as counters.
 */
#include "battle/buffs/HitReactions.h"

#include "battle/AttributeExpressionUtil.h"
#include "battle/buffs/BuffRegistry.h"

namespace sixfold::buff {

void CounterStance::TriggerCounter(Character* attacker) {
  int damage;
  // Without a parameter the counter deals the owner's full defense: 40 defense gives 40 base
  // damage. An unreadable expression or a result of 0 or less gives no counter and no tip.
  const std::string_view expression = ParamStr().empty() ? std::string_view("100%Defense") : ParamStr();
  if (!AttributeExpressionUtil::TryCompute(Owner(), expression, damage) || damage <= 0) return;
  BuffController::ShowTipText(Owner(), "反击！");
  attacker->TakeDamage({.Attacker = Owner(), .BaseDamage = damage, .CanCrit = false, .IsCounter = true});
}

void DamageReflect::Reflect(Character* attacker, int damage) {
  attacker->TakeDamage(
      {.Attacker = Owner(), .BaseDamage = damage, .IgnoreDefense = true, .CanCrit = false, .IsCounter = true});
}

void Charged::TriggerShock(Character* attacker) {
  attacker->GetBuffController().TryApplyStatus(ElementType::Electric, Owner(), attacker);
}

void RegisterHitReactions() {
  BuffRegistry::Register<CounterStance>(BuffId::CounterStance);
  BuffRegistry::Register<DamageReflect>(BuffId::DamageReflect);
  BuffRegistry::Register<Charged>(BuffId::Charged);
}

}  // namespace sixfold::buff
