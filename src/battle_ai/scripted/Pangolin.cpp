/*
 * Both attacks share one way of aiming, and burrowing stands between them as preparation.
 */
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Burrows, then breaks out under the weakest.
class PangolinBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const auto attack = [&](const SkillConfig* skill) {
      // A taunter is taken before HP is looked at.
      turn.UseOn(skill, turn.Taunter().Or(turn.Selectable(skill).Lowest(Hp)));
    };
    attack(turn.FindSp("PangolinDrillBit"));
    // Once it is burrowed this list is empty, which opens the way to the attack below.
    turn.UseOn(turn.Find("PangolinBurrow"), turn.Self().Unless(Carries(BuffId::Burrow)));
    attack(turn.Find("PangolinGroundBreak"));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<PangolinBattleAI>();

}  // namespace sixfold
