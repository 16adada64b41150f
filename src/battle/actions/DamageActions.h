// Actions that deal damage.
#pragma once
#include "battle/actions/DamageExpression.h"
#include "battle/actions/SkillAction.h"

namespace sixfold::action {

class CauseDamage : public SkillAction {
 public:
  void Execute(Character* owner, const CharacterList& targets) override;
  // One hit on a living target. Returns the damage dealt.
  static int DealDamage(Character* owner, Character* target, const DamageExpression& damage, ElementType element,
                        bool canCrit = true);

 protected:
  void SetParam(std::string_view param) override;
  virtual bool CanCrit() const { return true; }

 private:
  DamageExpression damage;
};

// Hits all targets several times, a moment apart, and may leave an effect with each hit.
class VolleyAction : public SkillAction {
 public:
  Routine Run(Ref<Character> owner, CharacterList targets) override;

 protected:
  virtual int CountVolleys(const Character* owner) const = 0;
  virtual ElementType ChooseElement() { return Element(); }  // for each volley
  virtual bool Hits(Character* target) { return target != nullptr; }

  DamageExpression damage;
  std::string effectPath;
};

class CauseDamageByHpTimes final : public VolleyAction {
 public:
  static int ResolveTimes(const Character* owner, int maxTimes, int stepPercent);  // fewer hits as the owner loses HP

 protected:
  void SetParam(std::string_view param) override;
  int CountVolleys(const Character* owner) const override { return ResolveTimes(owner, maxTimes, stepPercent); }

 private:
  int maxTimes = 9, stepPercent = 10;
};

void RegisterDamageActions();

}  // namespace sixfold::action
