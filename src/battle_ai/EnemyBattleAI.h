#pragma once
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

// A random SP skill as soon as there is one, else a random attack of those that the beast prefers.
class EnemyBattleAI : public ScriptedBattleAI {
 public:
  std::optional<BattleDecision> Decide(Character* actor, BattleScene* scene) override;

 protected:
  virtual BattleAITools::Skills GetAttackCandidates(const BattleAITools::Skills& usable) = 0;
  virtual Character* PickTarget(const CharacterList& opponents) = 0;

 private:
  std::optional<BattleDecision> SelectRandomSkill(Character* actor, BattleScene* scene, BattleAITools::Skills skills);
  CharacterList ResolveTargets(Character* actor, BattleScene* scene, const SkillConfig& skill);
};

}  // namespace sixfold
