#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Howls at a crowd or a boss, and spreads its stuns over those who can still act.
class WerewolfBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const Candidates targets = turn.Targets();
    const Candidates alert = targets.Unless(IsStunned);
    const bool isWorthAHowl = targets.Count() >= 2 || targets.Any(IsBoss);

    turn.UseOn(turn.FindSp(), alert.Highest(Speed).Or(targets.Highest(Hp)));
    if (isWorthAHowl && !targets.Any(HasRoundsLeft(turn.OwnByUid(BuffId::ReduceAttack))))
      turn.UseOnAll(turn.Find("TerrorHowl"), targets);
    turn.UseOn(turn.Find("Pounce"), alert.Or(targets).Lowest(Defense));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<WerewolfBattleAI>();

}  // namespace sixfold
