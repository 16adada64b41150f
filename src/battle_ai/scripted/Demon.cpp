/*
 * Ranks the SP skill first, then a claw at a burning target, then a fireball. Each of the two
 * attacks filters its own selectable targets, since their reach may differ.
 */
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Sets the sturdiest on fire and claws at those who burn.
class DemonBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const SkillConfig* claw = turn.Find("DemonFlameClaw");
    const SkillConfig* fireball = turn.Find("Fireball");
    const Test burns = Carries(BuffId::FireStatus);
    const Candidates inRange = turn.SelectableTaunterOnly(fireball);

    turn.UseOnAll(turn.FindSp(), turn.Opponents());
    turn.UseOn(claw, turn.SelectableTaunterOnly(claw).Where(burns).Highest(MaxHp));
    // Looks for a new target to ignite. Those already burning or not open to fire are left for the
    // last rule, which asks only about damage.
    turn.UseOn(
        fireball,
        inRange.Unless(burns).Where(IsOpenTo(ElementType::Fire)).Highest(Factor(ElementType::Fire)).Highest(MaxHp));
    turn.UseOn(fireball, inRange.MostHurtBy(ElementType::Fire));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<DemonBattleAI>();

}  // namespace sixfold
