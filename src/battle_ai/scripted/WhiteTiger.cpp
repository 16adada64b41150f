#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Freezes one opponent after another, then spreads its cuts evenly over the front row.
class WhiteTigerBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const SkillConfig* flame = turn.Find("WhiteTigerBlueFlame");
    const Candidates targets = turn.Targets(), front = turn.FrontTargets();

    turn.UseOn(turn.FindSp(), front.Highest(MaxHp));
    turn.UseOn(flame, targets.Where(CanTakeIce).Highest(StatusStacks(ElementType::Ice)).Highest(Hp));
    turn.UseOn(turn.Find("WhiteTigerClaw"), front.Lowest(Stacks(turn.OwnByUid(BuffId::Laceration))).Highest(MaxHp));
    turn.UseOn(flame, targets.Lowest(Hp));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<WhiteTigerBattleAI>();

}  // namespace sixfold
