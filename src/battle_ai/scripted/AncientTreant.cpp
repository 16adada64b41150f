/*
 * Puts the SP skill on all opponents first, then the slam on the front target with the least
 * Defense, HP deciding between equals.
 */
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Slams the softest armour in front.
class AncientTreantBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    turn.UseOnAll(turn.FindSp(), turn.Opponents());
    turn.UseOn(turn.Find("TreeSlam"), turn.FrontTargets().Lowest(Defense).Lowest(Hp));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<AncientTreantBattleAI>();

}  // namespace sixfold
