#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Screams at the best armour first, then attacks whom darkness hurts most.
class BatBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const SkillConfig* scream = turn.Find("BatSonicWave");
    const Candidates targets = turn.Targets();
    turn.UseOnAll(turn.FindSp(), turn.Opponents());
    turn.UseOn(scream, targets.Where(RunsOut(turn.Own(BuffId::ReduceDefense))).Highest(Defense));
    turn.UseOn(turn.Find("ShadowWave"), targets.MostHurtBy(ElementType::Dark));
    turn.UseOn(scream, targets.Highest(Defense));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<BatBattleAI>();

}  // namespace sixfold
