#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Keeps the strongest bound until she can turn into a shadow, which garrotes the sturdiest and dissolves when it is
// low.
class SerpentSirenBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    if (turn.Knows("MirageDissolve"))
      DecideShadow(turn);
    else
      DecideSiren(turn);
  }

  static void DecideSiren(AITurn& turn) {
    turn.UseOn(turn.FindSp(), turn.Self());
    if (!turn.Opponents().Any(HasRoundsLeft(turn.Own(BuffId::SuffocateBind))))
      turn.UseOn(turn.Find("SerpentBind"), turn.Targets().Highest(AttackSum));
    turn.UseOnAll(turn.Find("SerpentSwarm"), turn.Opponents());
  }

  static void DecideShadow(AITurn& turn) {
    turn.UseOn(turn.FindSp(), turn.Self().Where(HpRateBelow(0.4f)));
    if (!turn.Opponents().Any(Carries(turn.Own(BuffId::Garrote))))
      turn.UseOn(turn.Find("SerpentGarrote"), turn.Targets().Highest(MaxHp));
    turn.UseOn(turn.Find("SerpentFang"), turn.Targets().MostHurtBy(ElementType::Dark));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<SerpentSirenBattleAI>();

}  // namespace sixfold
