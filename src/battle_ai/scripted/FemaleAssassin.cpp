/*
 * Stealth splits the turn in two: with it the SP skill is tried, without it the hiding skill.
 */
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Hides whenever she is seen, and strikes from the shadows.
class FemaleAssassinBattleAI final : public RuleBattleAI {
  void ApplyRules(AITurn& turn) override {
    const auto strike = [&](const SkillConfig* skill) { turn.UseOn(skill, turn.Selectable(skill).TauntedOrWeakest()); };
    if (turn.Self().Any(Carries(BuffId::Stealth)))
      strike(turn.FindSp("FemaleAssassinAssassinate"));
    else
      turn.UseOn(turn.Find("FemaleAssassinStealth"), turn.Self());
    // Stands outside the branch because it backs up both: a hidden assassin without a usable SP
    // skill still throws.
    strike(turn.Find("FemaleAssassinThrowKnife"));
    turn.UseAnything();
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<FemaleAssassinBattleAI>();

}  // namespace sixfold
