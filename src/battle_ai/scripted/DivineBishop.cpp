/*
 * Checks the allies against falling HP limits before it thinks of attacking; a fallen ally or any
 * lost HP is enough for the SP skill.
 */
#include "battle/BattleTargetSelector.h"
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Revives and heals. His light only goes to an opponent when nobody needs it.
class DivineBishopBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const SkillConfig* light = turn.Find("DivineBishopHolyLight");
    const Candidates allies = turn.Allies();
    const bool someoneFell = !BattleTargetSelector::GetDeadAllies(&turn.Actor(), &turn.Scene()).empty();

    if (someoneFell || allies.Any(HpRateBelow(1))) turn.UseEvenWithoutTargets(turn.FindSp());
    turn.UseOn(light, allies.Where(HpRateBelow(0.6f)).Lowest(HpRate));
    // Two allies at 70% are too healthy for the light above but get the group healing. A single
    // one at 70% gets neither, and the light goes to an opponent.
    if (allies.Count(HpRateBelow(0.8f)) >= 2) turn.UseOnAll(turn.Find("DivineBishopGroupHealing"), allies);
    turn.UseOn(light, turn.Targets().MostHurtBy(ElementType::Light));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<DivineBishopBattleAI>();

}  // namespace sixfold
