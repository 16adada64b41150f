#include "battle_ai/DefaultBattleAI.h"
#include "data/configs/SkillConfig.h"

namespace sixfold {

using namespace ai;

// Hides behind its looks and charges up. Its SP skill is its only attack.
class HamsterBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const SkillConfig* missile = turn.FindSp("HamsterSeedMissile");
    const auto isChargeUp = [](const SkillConfig& skill) {
      return IsOrdinary(skill) && (skill.skillId == "HamsterChargeUp" || skill.skillId == "PorkSteakChargeUp");
    };

    turn.UseOn(missile, turn.Taunter().Or(turn.Selectable(missile).Lowest(Hp)));
    turn.UseOn(turn.Find("HamsterActCute"), turn.Self().Unless(Carries(BuffId::ActCute)));
    turn.UseOn(turn.FindFirst(isChargeUp), turn.Self());
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<HamsterBattleAI>();

}  // namespace sixfold
