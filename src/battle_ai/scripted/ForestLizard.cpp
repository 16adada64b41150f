#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Sweeps a full front row and bites a lone opponent.
class ForestLizardBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const Candidates front = turn.Opponents().FrontRow();
    const Candidates prey = turn.FrontTargets().MostHurtBy(ElementType::Wood);
    turn.UseOn(turn.FindSp(), prey);
    if (front.Count() >= 2) turn.UseOnAll(turn.Find("LizardTailSweep"), front);
    turn.UseOn(turn.Find("LizardBite"), prey);
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<ForestLizardBattleAI>();

}  // namespace sixfold
