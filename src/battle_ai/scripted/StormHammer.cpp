/*
 * Decides the turn of a fighter whose strike waits for ThunderCharge, with the SP skill ahead of
 * both.
 */
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Charges his hammer and strikes, in turn.
class StormHammerBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    if (turn.Opponents().Empty()) return;
    const SkillConfig* charge = turn.Find("StormHammerCharge");

    turn.UseOnAll(turn.FindSp("StormHammerThunderMight"), turn.Opponents());
    turn.UseOn(charge, turn.Self().Unless(Carries(BuffId::ThunderCharge)));
    turn.UseOn(turn.Find("StormHammerHeavyStrike"), turn.FrontTargets().MostHurtBy(ElementType::Electric));
    // Charging again despite ThunderCharge is the last resort, for a turn in which the strike
    // could not be used.
    turn.UseOn(charge, turn.Self());
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<StormHammerBattleAI>();

}  // namespace sixfold
