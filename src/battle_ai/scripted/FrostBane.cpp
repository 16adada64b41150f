/*
 * Two attacks take turns down the list, from the best match of element to a plain hit on the
 * weakest. The slash picks from the front targets only, the thorn from all targets.
 */
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Slashes those who burn well, and freezes the others one after another.
class FrostbaneBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    if (turn.Opponents().Empty()) return;
    const SkillConfig* slash = turn.Find("FrostbaneFlameSlash");
    const SkillConfig* thorn = turn.Find("FrostbaneIceThorn");
    const Candidates targets = turn.Targets(), front = turn.FrontTargets();

    // This call does not depend on targets, so the check for opponents above must come first.
    turn.UseEvenWithoutTargets(turn.FindSp("FrostbaneSongOfIceAndFire"));
    turn.UseOn(slash, front.Where(IsWeakTo(ElementType::Fire)).Lowest(Hp));
    // Most ice stacks come first, so one target is brought to its limit before the next is begun.
    // Damage only separates equals.
    turn.UseOn(thorn, targets.Where(CanTakeIce).Highest(StatusStacks(ElementType::Ice)).MostHurtBy(ElementType::Ice));
    turn.UseOn(thorn, targets.Unless(HasElement(ElementType::Ice)).Lowest(Hp));
    turn.UseOn(slash, front.Lowest(Hp));
    turn.UseOn(thorn, targets.Lowest(Hp));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<FrostbaneBattleAI>();

}  // namespace sixfold
