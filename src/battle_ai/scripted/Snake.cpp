/*
 * Picks a snake's skill and target by trying rules in order, where an earlier hit keeps the later
 * ones from deciding.
 */
#include "battle_ai/DefaultBattleAI.h"
#include "engine/platform/Random.h"

namespace sixfold {

using namespace ai;

// Poisons the strongest first, then slows the fastest, then bites the strongest either way.
class SnakeBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const SkillConfig* fang = turn.Find("SnakePoisonFang");
    const SkillConfig* bite = turn.Find("SnakeBite");
    const Candidates targets = turn.Targets();

    turn.UseOn(turn.FindSp(), targets.Highest(BestAttack));
    turn.UseOn(fang, targets.Unless(Carries(turn.OwnByUid(BuffId::SnakeVenom))).Highest(BestAttack));
    turn.UseOn(bite, targets.Unless(Carries(BuffId::ReduceSpeed)).Highest(Speed));
    // The draw below is for a turn still open; a decided one leaves the random generator alone.
    if (turn.IsDecided()) return;
    // With one of the skills missing, the other is taken without a draw.
    const bool usesFang = fang && (!bite || Random::Range(0, 2) == 0);
    turn.UseOn(usesFang ? fang : bite, targets.Highest(BestAttack));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<SnakeBattleAI>();

}  // namespace sixfold
