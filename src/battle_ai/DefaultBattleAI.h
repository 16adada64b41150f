// The base classes of the AIs, and the AI of fighters that have none of their own.
#pragma once
#include "battle_ai/AITurn.h"
#include "battle_ai/BattleAIFactory.h"

namespace sixfold {

// A list of rules. When none applies, the turn passes.
class RuleBattleAI : public IBattleAI {
 public:
  std::optional<BattleDecision> Decide(Character* actor, BattleScene* scene) override;

 protected:
  virtual void ApplyRules(AITurn& turn) = 0;
};

// Chooses by what skills are for: SP skill, an opening buff, heal, debuff, attack, anything.
class DefaultBattleAI : public RuleBattleAI {
 protected:
  virtual bool CanUseSpSkill(const AITurn& turn, const SkillConfig& skill);

 private:
  void ApplyRules(AITurn& turn) final;
  bool hasTakenTurn = false;
};

// A list of rules. When none applies, the default AI decides.
class ScriptedBattleAI : public RuleBattleAI {
 public:
  std::optional<BattleDecision> Decide(Character* actor, BattleScene* scene) final;

 private:
  DefaultBattleAI fallbackAI;
};

template <class AI>
std::unique_ptr<IBattleAI> MakeBattleAI() {
  return std::make_unique<AI>();
}

}  // namespace sixfold
