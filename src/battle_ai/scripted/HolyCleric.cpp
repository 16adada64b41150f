/*
 * Allies at 80 percent HP or more need no heal, and blessed ones no blessing, so the bolt gets its
 * turn when both lists are empty.
 */
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Heals, blesses everybody from the front row back, and only then attacks.
class HolyClericBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const Candidates allies = turn.Allies();
    const Candidates unblessed = allies.Unless(WasGivenLong(turn.Own(BuffId::AddDamageReduction)));

    turn.Use(turn.FindSp());
    turn.UseOn(turn.Find("HolyClericHeal"), allies.Where(HpRateBelow(0.8f)).Lowest(HpRate));
    // The blessed are removed before the row is taken, so the blessing moves back once the front
    // is covered.
    turn.UseOn(turn.Find("HolyClericBlessing"), unblessed.FrontRow().Lowest(HpRate));
    turn.UseOn(turn.Find("HolyClericLightBolt"), turn.Targets().MostHurtBy(ElementType::Light));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<HolyClericBattleAI>();

}  // namespace sixfold
