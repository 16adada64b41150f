/*
 * Chooses a spider's turn by rules in falling priority: the SP skill on all opponents, a web for
 * rivals, then the bite.
 */
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Webs whoever matches its speed, then piles poison on the sturdiest.
class SpiderBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const SkillConfig* bite = turn.Find("SpiderPoisonBite");
    const Candidates targets = turn.Targets();
    const Candidates rivals = targets.Where(IsAsFastAs(turn.Actor())).Unless(Carries(BuffId::ReduceSpeed));

    turn.UseOnAll(turn.FindSp(), turn.Opponents());
    turn.UseOn(turn.Find("SpiderWebBind"), rivals.Highest(Speed));
    turn.UseOn(bite, targets.Where(CanTakePoison).Highest(MaxHp));
    // The same bite without the poison condition, for when no target passed CanTakePoison.
    turn.UseOn(bite, targets.Lowest(Hp));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<SpiderBattleAI>();

}  // namespace sixfold
