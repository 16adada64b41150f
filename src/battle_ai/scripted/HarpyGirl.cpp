#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Heals when one ally is badly hurt or two are hurt, keeps her speed up, and attacks the weakest.
class HarpyGirlBattleAI final : public RuleBattleAI {
  void ApplyRules(AITurn& turn) override {
    const auto attack = [&](const SkillConfig* skill) {
      turn.UseOn(skill, turn.SelectableTaunterFirst(skill).Lowest(Hp));
    };
    const Candidates allies = turn.Allies();

    attack(turn.FindSpOrNot("HarpySkyRendClaws"));
    if (allies.Any(HpRateBelow(0.6f)) || allies.Count(HpRateBelow(0.8f)) >= 2)
      turn.Use(turn.FindSpOrNot("HarpyHealingWind"));
    turn.UseOn(turn.FindSpOrNot("OwlFlapWings"), turn.Self().Where(RunsOut(BuffId::AddSpeed)));
    attack(turn.FindSpOrNot("HarpyFeatherBlade"));
    turn.UseAnything();
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<HarpyGirlBattleAI>();

}  // namespace sixfold
