#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Stays puffed up, croaks while half of the opponents have their full armour, and slaps the weakest.
class FrogKingBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const Candidates& opponents = turn.Opponents();
    if (opponents.Empty()) return;
    const int unshaken = opponents.Unless(Carries(turn.Own(BuffId::ReduceDefense))).Count();

    turn.UseOnAll(turn.FindSp("FrogKingMountainPress"), opponents);
    turn.UseOn(turn.Find("FrogKingGiantify"), turn.Self().Where(RunsOut(turn.Own(BuffId::AddMaxHp))));
    if (unshaken * 2 >= opponents.Count()) turn.UseOnAll(turn.Find("FrogKingCroak"), opponents);
    turn.UseOn(turn.Find("FrogKingSlap"), turn.FrontTargets().Lowest(Hp));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<FrogKingBattleAI>();

}  // namespace sixfold
