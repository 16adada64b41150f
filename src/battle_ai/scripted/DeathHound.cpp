#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Grips the sturdiest, bites those who burn well, and sends its ghost flame at the rest.
class DeathHoundBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const SkillConfig* bite = turn.Find("DeathHoundBiteFire");
    const Candidates front = turn.FrontTargets();
    const auto fireAndDark = [](const Character& target) {
      return Factor(ElementType::Fire)(target) + Factor(ElementType::Dark)(target);
    };

    turn.UseOn(turn.FindSp(), front.Unless(Carries(turn.OwnByUid(BuffId::DeathGrip))).Highest(MaxHp));
    turn.UseOn(bite, front.Where(IsWeakTo(ElementType::Fire)).Lowest(Hp));
    turn.UseOn(turn.Find("DeathHoundGhostFlame"), turn.Targets().Highest(fireAndDark).Lowest(Hp));
    turn.UseOn(bite, front.Lowest(Hp));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<DeathHoundBattleAI>();

}  // namespace sixfold
