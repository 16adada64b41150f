/*
 * Buffing and slowing are both conditional, so once they are in place the turn falls through to
 * the lightning.
 */
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Keeps its war cry up, slows whoever matches its speed, then strikes with lightning.
class GriffinBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    if (turn.Opponents().Empty()) return;
    // Those already slowed are left out, which leaves the whirlwind without a target instead of
    // repeating it on them.
    const Candidates rivals = turn.Targets().Where(IsAsFastAs(turn.Actor())).Unless(Carries(BuffId::ReduceSpeed));

    turn.UseOnAll(turn.FindSp("GriffinStormBolt"), turn.Opponents());
    // Either of the two buffs running out is enough to renew the cry, even if the other still
    // lasts.
    if (turn.Self().Any(RunsOut(BuffId::AddAttack)) || turn.Self().Any(RunsOut(BuffId::AddMagicAttack)))
      turn.UseOn(turn.Find("GriffinWarCry"), turn.Self());
    turn.UseOn(turn.Find("GriffinWhirlwind"), rivals.Highest(Speed));
    turn.UseOn(turn.Find("GriffinThunderStrike"), turn.Targets().MostHurtBy(ElementType::Electric));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<GriffinBattleAI>();

}  // namespace sixfold
