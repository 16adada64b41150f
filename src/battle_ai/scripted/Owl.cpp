#include "battle/buffs/Marks.h"
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Locks on to the sturdiest, taunted or not, keeps its speed up, and dives at its prey.
class OwlBattleAI final : public RuleBattleAI {
  void ApplyRules(AITurn& turn) override {
    const SkillConfig* strike = turn.FindSpOrNot("OwlEagleStrike");
    const auto isMarked = [&](const Character& target) {
      return buff::HuntMark::GetBonusPercent(&turn.Actor(), &target) > 0;
    };
    const Character* prey = turn.Opponents().Where(isMarked).First();

    if (!prey) turn.UseOn(turn.FindSpOrNot("OwlLockPrey"), turn.Opponents().Highest(MaxHp));
    turn.UseOn(turn.FindSpOrNot("OwlFlapWings"), turn.Self().Where(RunsOut(BuffId::AddSpeed)));
    turn.UseOn(strike, turn.SelectableTaunterFirst(strike).Preferring(Is(prey)).Lowest(Hp));
    turn.UseAnything();
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<OwlBattleAI>();

}  // namespace sixfold
