#pragma once
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

// A random SP skill as soon as there is one, else a random attack of those that the beast prefers.
class EnemyBattleAI : public ScriptedBattleAI {
 protected:
  virtual std::vector<const SkillConfig*> GetAttackCandidates(const AITurn& turn) = 0;
  virtual Candidates PickTarget(const Candidates& opponents) = 0;

 private:
  void ApplyRules(AITurn& turn) final;
  void SelectRandomSkill(AITurn& turn, std::vector<const SkillConfig*> skills);
};

}  // namespace sixfold
