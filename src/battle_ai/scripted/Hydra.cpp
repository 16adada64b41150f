#include "battle/actions/DamageActions.h"
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Slows whoever matches its speed and breathes on the rest. Its assault waits until it is worth three bites.
class HydraBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    constexpr int kHeads = 9, kHpPercentPerHead = 10;  // as in the assault's record
    const SkillConfig* bite = turn.Find("HydraDoubleBite");
    const Candidates targets = turn.Targets(), front = turn.FrontTargets();

    if (action::CauseDamageByHpTimes::ResolveTimes(&turn.Actor(), kHeads, kHpPercentPerHead) >= 3)
      turn.UseOn(turn.FindSp("HydraAllOutAssault"), targets.Lowest(Hp));
    turn.UseOn(bite, front.Where(IsAsFastAs(turn.Actor())).Unless(Carries(BuffId::ReduceSpeed)).Highest(Speed));
    turn.UseOn(turn.Find("HydraNineHeadBurst"), targets.MostHurtBy(ElementType::Dark));
    turn.UseOn(bite, front.Lowest(Hp));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<HydraBattleAI>();

}  // namespace sixfold
