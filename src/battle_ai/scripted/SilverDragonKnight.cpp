#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Roars whenever her roar has run out, and thrusts with the better lance.
class SilverDragonKnightBattleAI final : public RuleBattleAI {
  void ApplyRules(AITurn& turn) override {
    turn.UseFirstValid(IsSpSkill);
    if (!turn.Self().Any(Carries(turn.OwnByUid(BuffId::AddDamageBonus)))) turn.Use(turn.FindSpOrNot("DragonRoar"));
    turn.Use(turn.FindSpOrNot("DragonLance0"));
    turn.Use(turn.FindSpOrNot("DragonLance"));
    turn.UseFirstValid(IsAnySkill);
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<SilverDragonKnightBattleAI>();

}  // namespace sixfold
