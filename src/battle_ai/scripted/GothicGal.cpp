#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Finishes off the weakest, and blocks when she is in danger.
class GothicGalBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const Candidates weakest = turn.Targets().Lowest(Hp);
    if (weakest.Empty()) return;
    turn.UseOn(turn.FindSp("GothicGalSpinningScythe"), weakest);
    turn.UseOn(turn.Find("GothicGalDontComeCloser"),
               turn.Self().Where(HpBelow(0.4f)).Unless(Carries(BuffId::DamageBlock)));
    turn.UseOn(turn.Find("GothicGalDollBearBomb"), weakest);
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<GothicGalBattleAI>();

}  // namespace sixfold
