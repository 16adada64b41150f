#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Swears his oath whenever it has run out, and slashes the weakest, taunted or not.
class CrossKnightBattleAI final : public RuleBattleAI {
  void ApplyRules(AITurn& turn) override {
    const SkillConfig* slash = turn.FindSpOrNot("CrossSlash");
    turn.UseFirstValid(IsSpSkill);
    if (!turn.Self().Any(WasGivenLong(turn.Own(BuffId::AddDamageBonus)))) turn.Use(turn.FindSpOrNot("CrossOath"));
    turn.UseOn(slash, turn.Selectable(slash).Lowest(Hp));
    turn.UseFirstValid(IsAttack);
    turn.UseFirstValid(IsAnySkill);
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<CrossKnightBattleAI>();

}  // namespace sixfold
