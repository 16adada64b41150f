#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Attacks whom darkness hurts most, and drinks from the softest in front when it is hurt.
class VampireBatBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const SkillConfig* suck = turn.Find("VampireBatBloodSuck");
    const Candidates prey = turn.Targets().MostHurtBy(ElementType::Dark);
    const Candidates softest = turn.FrontTargets().Lowest(Defense);

    turn.UseOn(turn.FindSp(), prey);
    if (turn.Self().Any(HpBelow(0.6f))) turn.UseOn(suck, softest);
    turn.UseOn(turn.Find("ShadowWave"), prey);
    turn.UseOn(suck, softest);
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<VampireBatBattleAI>();

}  // namespace sixfold
