#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Fires her cannon at the weakest, and draws her sword when that one is immune to fire.
class FemalePirateBattleAI final : public RuleBattleAI {
  void ApplyRules(AITurn& turn) override {
    const SkillConfig* cannon = turn.FindSpOrNot("PirateCannon");
    const SkillConfig* slash = turn.FindSpOrNot("PirateSlash");
    const Test isFireImmune = HasElement(ElementType::Fire);
    const Candidates inRange = turn.Selectable(cannon);
    const Candidates victim(inRange.TauntedOrWeakest().First());

    turn.Use(turn.FindSpOrNot("PirateBroadside"));
    turn.UseOn(cannon, victim.Unless(isFireImmune));
    turn.UseOn(slash, turn.Selectable(slash).TauntedOrWeakest());
    turn.UseOn(cannon, inRange.Unless(isFireImmune).Or(inRange).TauntedOrWeakest());
    turn.UseAnything();
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<FemalePirateBattleAI>();

}  // namespace sixfold
