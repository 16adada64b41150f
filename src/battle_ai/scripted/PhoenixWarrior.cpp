#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Sets a crowd on fire, then slashes whoever burns, taunted or not.
class PhoenixWarriorBattleAI final : public RuleBattleAI {
  void ApplyRules(AITurn& turn) override {
    const SkillConfig* slash = turn.FindSpOrNot("FireSlash");
    const Test burns = Carries(BuffId::FireStatus);

    turn.UseFirstValid(IsSpSkill);
    if (turn.Opponents().Unless(burns).Count() > 1) turn.Use(turn.FindSpOrNot("ScorchEarth"));
    turn.UseOn(slash, turn.Selectable(slash).Where(burns));
    turn.Use(slash);
    turn.UseFirstValid(IsOrdinary);
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<PhoenixWarriorBattleAI>();

}  // namespace sixfold
