#include "battle/BattleScene.h"
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Fills the front row with spiders, keeps everybody webbed, and piles poison on whom darkness hurts most.
class SpiderQueenBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const SkillConfig* toxin = turn.Find("SpiderQueenMagicToxin");
    const Candidates& opponents = turn.Opponents();

    turn.UseOnAll(turn.FindSp(), opponents);
    if (turn.Scene().HasFrontSummonVacancy(&turn.Actor())) turn.UseOn(turn.Find("SpiderQueenSummon"), turn.Self());
    if (!opponents.All(HasLasting(BuffId::ReduceSpeed))) turn.UseOnAll(turn.Find("SpiderQueenWebField"), opponents);
    turn.UseOn(toxin, turn.Targets().Where(CanTakePoison).Highest(Factor(ElementType::Dark)).Highest(MaxHp));
    turn.UseOn(toxin, turn.Targets().Lowest(Hp));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<SpiderQueenBattleAI>();

}  // namespace sixfold
