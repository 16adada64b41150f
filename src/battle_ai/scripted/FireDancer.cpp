/*
 * The dance comes first, then the buff for the side, then fire on one victim. Whether that victim
 * burns decides only which of the two attacks is tried first.
 */
#include "battle/Character.h"
#include "battle/buffs/Passives.h"
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Kindles her side's fire, then dances around whoever burns already.
class FireDancerBattleAI final : public RuleBattleAI {
  void ApplyRules(AITurn& turn) override {
    turn.UseOnTauntedOrWeakest(turn.FindSpOrNot("CrimsonWarDance"));
    if (turn.Allies().Any(NeedFlameInspire)) turn.Use(turn.FindSpOrNot("FlameInspire"));
    if (const Character* victim = turn.Opponents().TauntedOrWeakest().First()) {
      if (!Carries(BuffId::FireStatus)(*victim)) turn.UseOnTauntedOrWeakest(turn.FindSpOrNot("Fireball"));
      turn.UseOnTauntedOrWeakest(turn.FindSpOrNot("FireDanceCombo"));
      // Serves a burning victim when the combo cannot be used.
      turn.UseOnTauntedOrWeakest(turn.FindSpOrNot("Fireball"));
    }
    turn.UseAnything();
  }

  static bool NeedFlameInspire(const Character& ally) {
    // The first fire buff found settles the answer: with 1 turn remaining it is renewed, with 2 it
    // is left alone. Buffs of other elements are passed over.
    for (const auto& power : ally.GetBuffController().GetBuffsByType<buff::ElementDamageUp>())
      if (power->GetElement() == ElementType::Fire) return power->Remaining() <= 1;
    return true;
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<FireDancerBattleAI>();

}  // namespace sixfold
