#include "battle_ai/EnemyBattleAI.h"

namespace sixfold {

std::optional<BattleDecision> EnemyBattleAI::Decide(Character* actor, BattleScene* scene) {
  return FallBack(actor, scene);
}

}  // namespace sixfold
