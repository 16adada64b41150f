/*
 * The discharge appears twice: early to build up shock, and last as a plain attack when no front
 * target can be rammed.
 */
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Shocks everybody evenly, the sturdiest first, and then rams the weakest.
class NightHornBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    constexpr int kFullShock = 3;
    const SkillConfig* discharge = turn.Find("NightHornDischarge");
    const Key shock = StatusStacks(ElementType::Electric);
    const auto canTakeShock = [&](const Character& target) {
      return !HasElement(ElementType::Electric)(target) && shock(target) < kFullShock;
    };

    turn.UseOn(turn.FindSp("NightHornThunderCharge"), turn.FrontTargets().MostHurtBy(ElementType::Electric));
    // The fewest stacks win before max HP is compared: with stacks of 0, 1 and 0, the sturdier of
    // the two at 0 is hit. Targets at 3 are left out.
    turn.UseOn(discharge, turn.Targets().Where(canTakeShock).Lowest(shock).Highest(MaxHp));
    turn.UseOn(turn.Find("NightHornRam"), turn.FrontTargets().Lowest(Hp));
    turn.UseOn(discharge, turn.Targets().Lowest(Hp));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<NightHornBattleAI>();

}  // namespace sixfold
