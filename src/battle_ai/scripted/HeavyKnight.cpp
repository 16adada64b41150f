/*
 * Each protective rule lapses once its need is met, which is what lets the attack be reached.
 */
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Takes his stance, shields the wounded, and only then strikes.
class HeavyKnightBattleAI final : public RuleBattleAI {
  void ApplyRules(AITurn& turn) override {
    const SkillConfig* guard = turn.FindSpOrNot("Guard");
    // Both conditions must hold: at 50 of 100 HP an ally counts only without a shield, and at 70
    // it does not count at all.
    const auto isExposed = [](const Character& ally) { return !HasShield(ally) && HpRate(ally) <= 0.6f; };

    turn.UseFirstValid(IsSpSkill);
    if (!turn.Self().Any(Carries(BuffId::CounterStance))) turn.Use(turn.FindSpOrNot("CounterStance"));
    turn.UseOn(guard, turn.Selectable(guard).Where(isExposed).Lowest(HpRate));
    turn.UseFirstValid(IsAttack);
    turn.UseFirstValid(IsAnySkill);
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<HeavyKnightBattleAI>();

}  // namespace sixfold
