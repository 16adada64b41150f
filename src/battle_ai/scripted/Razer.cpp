#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Paralyses those who can still move, stays charged, and bites whom lightning hurts most.
class RazerBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const Candidates targets = turn.Targets();
    if (targets.Empty()) return;
    const Candidates moving = targets.Unless(Carries(BuffId::Paralysis));

    turn.UseOn(turn.FindSp("RazerParalysisRay"), moving.Or(targets).MostHurtBy(ElementType::Electric));
    turn.UseOn(turn.Find("RazerCharged"), turn.Self().Unless(Carries(BuffId::Charged)));
    turn.UseOn(turn.Find("RazerBite"), turn.FrontTargets().MostHurtBy(ElementType::Electric));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<RazerBattleAI>();

}  // namespace sixfold
