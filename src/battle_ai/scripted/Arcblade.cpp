/*
 * Ranks the SP skill first and lets the number of opponents decide whether discharge or slash
 * comes next.
 */
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Discharges into a crowd and slashes a lone opponent.
class ArcbladeBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const SkillConfig* discharge = turn.Find("ArcbladeDischarge");
    turn.UseOnAll(turn.FindSp("ArcbladeChainFlash"), turn.Opponents());
    if (turn.Opponents().Count() > 1) turn.UseOnAll(discharge, turn.Opponents());
    turn.UseOn(turn.Find("ArcbladeThunderSlash"), turn.FrontTargets().MostHurtBy(ElementType::Electric));
    // Matters for a lone opponent whom the slash can't be used on: the discharge was skipped
    // above.
    turn.UseOnAll(discharge, turn.Opponents());
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<ArcbladeBattleAI>();

}  // namespace sixfold
