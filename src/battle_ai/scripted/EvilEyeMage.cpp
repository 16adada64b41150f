#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Puts the strongest to sleep, one at a time, and never wakes a sleeper by an attack while others stand.
class EvilEyeMageBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const SkillConfig* wave = turn.Find("ShadowWave");
    const Test sleeps = Carries(BuffId::Sleep);
    const Candidates& opponents = turn.Opponents();
    const Candidates awake = turn.Targets().Unless(sleeps);

    turn.UseOn(turn.FindSp(), awake.Highest(AttackSum));
    if (!opponents.Any(sleeps)) turn.UseOn(turn.Find("EvilEyeHypnosis"), awake.Highest(AttackSum));
    if (opponents.Any(RunsOut(turn.Own(BuffId::ReduceAttack)))) turn.UseOnAll(turn.Find("EvilEyeDazzle"), opponents);
    turn.UseOn(wave, awake.MostHurtBy(ElementType::Dark));
    turn.UseOn(wave, turn.Targets().Lowest(Hp));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<EvilEyeMageBattleAI>();

}  // namespace sixfold
