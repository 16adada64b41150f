#pragma once
#include "battle_ai/BattleAITools.h"

namespace sixfold {

// Chooses by what skills are for: SP skill, an opening buff, heal, debuff, attack, anything.
class DefaultBattleAI : public IBattleAI {
 public:
  std::optional<BattleDecision> Decide(Character* actor, BattleScene* scene) override;

 protected:
  virtual bool CanUseSpSkill(Character* actor, BattleScene* scene, const SkillConfig& skill);

 private:
  bool hasTakenTurn = false;
};

// An AI with rules of its own, which leaves the rest to the default.
class ScriptedBattleAI : public IBattleAI {
 protected:
  std::optional<BattleDecision> FallBack(Character* actor, BattleScene* scene) {
    return fallbackAI.Decide(actor, scene);
  }

 private:
  DefaultBattleAI fallbackAI;
};

}  // namespace sixfold
