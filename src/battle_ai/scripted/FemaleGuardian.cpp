/*
 * One flag, kept in the object between turns, alternates attack turns with debuff turns.
 */
#include "battle_ai/DefaultBattleAI.h"
#include "data/configs/SkillConfig.h"

namespace sixfold {

using namespace ai;

// Provokes and strikes in turn, and starts over after her SP skill.
class FemaleGuardianBattleAI final : public RuleBattleAI {
  void ApplyRules(AITurn& turn) override {
    turn.UseFirstValid(IsSpSkill);
    if (turn.IsDecided()) {
      // Makes the next turn without an SP skill begin with the debuffs again.
      useAttackNext = false;
      return;
    }
    // The exchange yields the old value and stores its opposite. From false, this turn skips to
    // the debuffs and the next one attacks first.
    if (std::exchange(useAttackNext, !useAttackNext)) turn.UseFirstValid(IsAttack);
    for (const SkillConfig* debuff : turn.FindAll(IsDebuff))
      turn.UseAimed(debuff, turn.Selectable(debuff).Unless(Carries(BuffId::Taunt)));
    turn.UseFirstValid(IsAttack);
    turn.UseFirstValid(IsAnySkill);
  }

  static bool IsDebuff(const SkillConfig& skill) { return skill.intent == SkillIntent::Debuff; }

  bool useAttackNext = false;
};

template std::unique_ptr<IBattleAI> MakeBattleAI<FemaleGuardianBattleAI>();

}  // namespace sixfold
