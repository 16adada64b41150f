#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Shields her side when somebody hurt has no shield, and slows the fastest; unsealed, everybody.
class SeravineBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const Candidates allies = turn.Allies();
    if (!turn.Opponents().Empty()) turn.UseEvenWithoutTargets(turn.FindSp());
    if (allies.Unless(HasShield).Any(HpRateBelow(0.7f))) turn.UseOnAll(turn.Find("SeravineHolyWingProtection"), allies);
    turn.UseOnAll(turn.Find("SeravineWindWingWord"), turn.Opponents());
    turn.UseOn(turn.Find("SeravineWindWhisper"), turn.Targets().Highest(Speed).Lowest(Hp));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<SeravineBattleAI>();

}  // namespace sixfold
