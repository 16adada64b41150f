/*
 * The rules run from most to least urgent, and each offers a skill with a filtered list of
 * targets. An empty list lets the turn pass to the next rule, so the claw is offered twice: first
 * for marked targets, then for whoever has the least HP.
 */
#include "battle/buffs/Marks.h"
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Keeps its speed up, marks everybody, then claws at the sturdiest of the marked.
class EagleBattleAI final : public RuleBattleAI {
  void ApplyRules(AITurn& turn) override {
    const SkillConfig* strike = turn.FindSpOrNot("EagleSkyStrike");
    const SkillConfig* mark = turn.FindSpOrNot("EaglePreyMark");
    const SkillConfig* claw = turn.FindSpOrNot("EagleWindClaw");
    const auto isMarked = [&](const Character& target) {
      return buff::PreyMark::GetBonusPercent(&turn.Actor(), &target) > 0;
    };

    turn.UseOn(turn.FindSpOrNot("OwlFlapWings"), turn.Self().Where(RunsOut(BuffId::AddSpeed)));
    turn.UseOn(strike, turn.SelectableTaunterFirst(strike).Lowest(Hp));
    // Marked targets drop out before the taunter is preferred, so a taunter that already bears the
    // mark does not draw a second one.
    turn.UseOn(mark, turn.Selectable(mark).Unless(isMarked).Preferring(Is(turn.Taunter().First())).Highest(MaxHp));
    turn.UseOn(claw, turn.SelectableTaunterFirst(claw).Where(isMarked).Highest(MaxHp));
    turn.UseOn(claw, turn.SelectableTaunterFirst(claw).Lowest(Hp));
    turn.UseAnything();
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<EagleBattleAI>();

}  // namespace sixfold
