#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Sharpens its blades, then spreads its cuts evenly over the front row, the sturdiest first.
class MantisBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const Candidates front = turn.FrontTargets();
    if (front.Empty()) return;
    turn.UseOn(turn.FindSp(), front.Highest(MaxHp));
    turn.UseOn(turn.Find("MantisSharpenBlade"), turn.Self().Unless(Carries(BuffId::AddAttack)));
    turn.UseOn(turn.Find("MantisScissorHand"), front.Lowest(Stacks(turn.OwnByUid(BuffId::Laceration))).Highest(MaxHp));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<MantisBattleAI>();

}  // namespace sixfold
