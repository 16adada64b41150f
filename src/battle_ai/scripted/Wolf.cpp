/*
 * Narrows an enemy AI's choice to ordinary attacks and to the opponent with the least HP, leaving
 * the rest to EnemyBattleAI.
 */
#include "battle_ai/EnemyBattleAI.h"

namespace sixfold {

using namespace ai;

// Hunts the weakest.
class WolfBattleAI final : public EnemyBattleAI {
  std::vector<const SkillConfig*> GetAttackCandidates(const AITurn& turn) override {
    return turn.FindAll(IsOrdinaryAttack);
  }
  Candidates PickTarget(const Candidates& opponents) override { return opponents.Lowest(Hp); }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<WolfBattleAI>();

}  // namespace sixfold
