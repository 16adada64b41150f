// Actions that hit.
#pragma once
#include "battle/actions/DamageExpression.h"
#include "battle/actions/SkillAction.h"

namespace sixfold::action {

class CauseDamage : public SkillAction {
 public:
  void Execute(Character* owner, const CharacterList& targets) override;
  // One hit on a living target. Returns the damage dealt.
  static int DealDamage(Character* owner, Character* target, const DamageExpression& damage, ElementType element,
                        bool canCrit);

 protected:
  void SetParam(std::string_view param) override;
  DamageExpression damage;
};

class CauseDamageByHpTimes final : public SkillAction {
 public:
  static int ResolveTimes(const Character* owner, int maxTimes, int stepPercent);  // fewer, the more HP it has lost
};

void RegisterDamageActions();

}  // namespace sixfold::action
