#include "battle/Character.h"
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Works herself into a rage before she sweeps. While berserk she strikes at once, at one or at all.
class FemaleAxeWarriorBattleAI final : public RuleBattleAI {
  void ApplyRules(AITurn& turn) override {
    turn.UseFirstValid(IsSpSkill);
    if (turn.Knows("SweepAll")) {
      const SkillConfig* whirl = turn.FindSpOrNot("SweepAll");
      turn.Use(turn.AutomaticTargets(whirl).Count() > 1 ? whirl : turn.FindSpOrNot("FrenzyCombo"));
    } else {
      if (turn.Actor().GetBuffController().GetAttributeModifierAmount(AttributeKey::PhysicalAttack) <= 0)
        turn.Use(turn.FindSpOrNot("Frenzy"));
      turn.Use(turn.FindSpOrNot("Sweep"));
    }
    turn.UseFirstValid(IsAnySkill);
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<FemaleAxeWarriorBattleAI>();

}  // namespace sixfold
