/*
 * Tests on the whole side decide which group skill is worth its turn, and the skills themselves
 * are used without a chosen target.
 */
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Cares for its own side: wounds first, then lasting help, then their SP.
class FairyBattleAI final : public RuleBattleAI {
  void ApplyRules(AITurn& turn) override {
    const SkillConfig* heal = turn.FindSpOrNot("Heal");
    const Candidates allies = turn.Allies();
    const auto lacksSp = [](const Character& ally) { return Sp(ally) < MaxSp(ally); };

    turn.UseFirstValid(IsSpSkill);
    if (allies.Any(HpRateBelow(0.6f))) turn.Use(heal);
    // One ally without regeneration is not enough: with three allies, one of them covered, 2
    // remain and the skill is used.
    if (allies.Unless(Carries(BuffId::Regeneration)).Count() >= 2) turn.Use(turn.FindSpOrNot("GroupRegen"));
    if (allies.Any(lacksSp)) turn.Use(turn.FindSpOrNot("GroupInspire"));
    // Reached when nothing above was chosen, so this heal has no HP threshold.
    turn.Use(heal);
    turn.UseFirstValid(IsOrdinary);
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<FairyBattleAI>();

}  // namespace sixfold
