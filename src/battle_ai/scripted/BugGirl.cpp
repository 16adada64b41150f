#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Hardens her shell, then draws the attacks of the strongest in the back row.
class BugGirlBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const Candidates& opponents = turn.Opponents();
    turn.Use(turn.FindSp("BugGirlDeadlyPincer"));
    turn.UseOn(turn.Find("BugGirlHardening"), turn.Self().Unless(Carries(BuffId::AddDefense)));
    if (!opponents.Any(Carries(turn.OwnByUid(BuffId::Taunt))))
      turn.UseOn(turn.Find("BugGirlProvoke"), opponents.Unless(IsInFront).Or(opponents).Highest(BestAttack));
    turn.Use(turn.Find("BugGirlPincerStrike"));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<BugGirlBattleAI>();

}  // namespace sixfold
