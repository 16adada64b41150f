#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Keeps its speed up and sends gales at the weakest, taunted or not.
class BirdKingBattleAI final : public RuleBattleAI {
  void ApplyRules(AITurn& turn) override {
    const SkillConfig* gale = turn.FindSpOrNot("BirdKingGaleSummon");
    turn.UseFirstValid(IsSpSkill);
    if (turn.Self().Any(RunsOut(turn.Own(BuffId::AddSpeed)))) turn.Use(turn.FindSpOrNot("BirdKingFlightBarrier"));
    turn.UseOn(gale, turn.Selectable(gale).Lowest(Hp));
    turn.UseFirstValid(IsAttack);
    turn.UseFirstValid(IsAnySkill);
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<BirdKingBattleAI>();

}  // namespace sixfold
