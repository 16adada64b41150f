#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Trades HP for SP whenever enough HP is left afterwards, and stings the weakest in front.
class ScorpionBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const Candidates prey = turn.FrontTargets().Lowest(Hp);
    if (prey.Empty()) return;
    const float health = HpRate(turn.Actor());
    const int missingSp = MaxSp(turn.Actor()) - Sp(turn.Actor());
    const float healthAfter = health - float(missingSp) / 100;  // a point of SP costs 1 % of its HP

    turn.UseOn(turn.FindSp(), prey);
    if (health >= 0.6f && missingSp > 0 && healthAfter >= 0.3f)
      turn.UseOn(turn.Find("ScorpionLifeForEnergy"), turn.Self());
    turn.UseOn(turn.Find("ScorpionSting"), prey);
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<ScorpionBattleAI>();

}  // namespace sixfold
