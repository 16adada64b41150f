#include "battle/actions/DamageActions.h"

#include "battle/ElementUtil.h"

namespace sixfold::action {

void CauseDamage::SetParam(std::string_view param) {
  damage = DamageExpression(param, DamageExpression::PlainNumber::AsWritten);
}

void CauseDamage::Execute(Character* owner, const CharacterList& targets) {
  for (const Ref<Character>& target : targets) DealDamage(owner, target.Get(), damage, Element(), true);
}

int CauseDamage::DealDamage(Character* owner, Character* target, const DamageExpression& damage, ElementType element,
                            bool canCrit) {
  int amount;
  if (!target || !target->IsAlive() || !damage.TryCompute(owner, amount)) return 0;
  return target
      ->TakeDamage(DamageInfo{.Attacker = owner,
                              .BaseDamage = amount,
                              .Element = element,
                              .IsAttributeAttack = ElementUtil::IsRestrainable(element),
                              .IgnoreDefense = damage.IsFixed(),
                              .CanCrit = canCrit,
                              .IsPhysical = damage.IsPhysical(),
                              .IsSpeed = damage.IsSpeed(),
                              .IsMagic = damage.IsMagic()})
      .FinalDamage;
}

int CauseDamageByHpTimes::ResolveTimes(const Character*, int, int) { return 1; }

void RegisterDamageActions() { SkillActionRegistry::Register<CauseDamage>(SkillActionType::CauseDamage); }

}  // namespace sixfold::action
