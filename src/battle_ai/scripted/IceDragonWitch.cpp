#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Freezes the healthiest first. When nobody can take more ice, her dragon finishes the weakest.
class IceDragonWitchBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const Candidates targets = turn.Targets();
    if (targets.Empty()) return;
    const SkillConfig* ray = turn.Find("IceDragonWitchFreezeRay");

    turn.UseEvenWithoutTargets(turn.FindSp("IceDragonWitchFrozenWorld"));
    turn.UseOn(ray, targets.Where(CanTakeIce).Highest(Hp));
    turn.UseOn(turn.Find("IceDragonWitchIceDragonSpin"), targets.Lowest(Hp));
    turn.UseOn(ray, targets.Lowest(Hp));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<IceDragonWitchBattleAI>();

}  // namespace sixfold
