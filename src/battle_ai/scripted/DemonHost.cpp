/*
 * Narrows the random attacks of EnemyBattleAI to two skills by id and leaves the victim to chance.
 * The base class tries SP skills before it asks for this list.
 */
#include "battle_ai/EnemyBattleAI.h"
#include "data/configs/SkillConfig.h"

namespace sixfold {

using namespace ai;

// Throws a card or claws, at anybody.
class DemonHostBattleAI final : public EnemyBattleAI {
  std::vector<const SkillConfig*> GetAttackCandidates(const AITurn& turn) override {
    return turn.FindAll([](const SkillConfig& skill) {
      return IsOrdinary(skill) && (skill.skillId == "DemonHostCard" || skill.skillId == "DemonHostClaw");
    });
  }
  Candidates PickTarget(const Candidates& opponents) override { return opponents.RandomOne(); }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<DemonHostBattleAI>();

}  // namespace sixfold
