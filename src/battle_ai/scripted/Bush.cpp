/*
 * Drains first when HP is below 70%, otherwise spreads the wood status, and turns to plain damage
 * when no target can take more of it.
 */
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Entwines everybody in turn, and drinks from them when it wilts.
class BushBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const SkillConfig* drain = turn.Find("LifeDrain");
    const SkillConfig* ray = turn.Find("GreenLeafRay");
    const Candidates targets = turn.Targets();

    turn.UseOnAll(turn.FindSp(), turn.Opponents());
    if (turn.Self().Any(HpBelow(0.7f))) turn.UseOn(drain, targets.Highest(Factor(ElementType::Wood)).Highest(Hp));
    // The fewest stacks win before the factor is looked at: of targets with 0, 2 and 2 stacks, the
    // first is chosen even if wood hurts it less.
    turn.UseOn(ray,
               targets.Where(CanTakeWood()).Lowest(StatusStacks(ElementType::Wood)).Highest(Factor(ElementType::Wood)));
    turn.UseOn(ray, targets.MostHurtBy(ElementType::Wood));
    turn.UseOn(drain, targets.MostHurtBy(ElementType::Wood));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<BushBattleAI>();

}  // namespace sixfold
