#include "battle_ai/EnemyBattleAI.h"

namespace sixfold {

using namespace ai;

// Uses any of its skills on anybody.
class BearBattleAI final : public EnemyBattleAI {
  std::vector<const SkillConfig*> GetAttackCandidates(const AITurn& turn) override { return turn.FindAll(IsOrdinary); }
  Candidates PickTarget(const Candidates& opponents) override { return opponents.RandomOne(); }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<BearBattleAI>();

}  // namespace sixfold
