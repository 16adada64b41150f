#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Sweeps the front row when that hurts two or more, else smashes one who can still act.
class WoodGiantBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const Candidates row = turn.Opponents().FrontRow(), front = turn.FrontTargets();
    turn.UseOnAll(turn.FindSp(), turn.Opponents());
    if (row.Unless(HasElement(ElementType::Wood)).Count() >= 2) turn.UseOnAll(turn.Find("GiantWoodSweep"), row);
    turn.UseOn(turn.Find("GiantWoodSmash"), front.Unless(IsStunned).Or(front).MostHurtBy(ElementType::Wood));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<WoodGiantBattleAI>();

}  // namespace sixfold
