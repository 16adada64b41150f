#include "battle/BattleScene.h"
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Fills the front row with snakes. Her venom burns by speed, so she gives it to the fastest.
class RedSnakeQueenBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const SkillConfig* bite = turn.Find("RedSnakeQueenBite");
    const Candidates front = turn.FrontTargets();

    turn.UseOnAll(turn.FindSp(), turn.Opponents());
    if (turn.Scene().HasFrontSummonVacancy(&turn.Actor())) turn.UseOn(turn.Find("RedSnakeQueenSummon"), turn.Self());
    turn.UseOn(bite, front.Unless(HasLasting(BuffId::RedVenom)).Highest(Factor(ElementType::Fire)).Highest(Speed));
    turn.UseOn(bite, front.Lowest(Hp));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<RedSnakeQueenBattleAI>();

}  // namespace sixfold
