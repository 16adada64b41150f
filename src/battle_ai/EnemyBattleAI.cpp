/*
 * Tries the SP skills in random order and falls back on a shuffled list of attacks, so a derived
 * AI supplies only that list and the choice of victim.
 */
#include "battle_ai/EnemyBattleAI.h"

#include "engine/platform/Random.h"

namespace sixfold {

using namespace ai;

void EnemyBattleAI::ApplyRules(AITurn& turn) {
  SelectRandomSkill(turn, turn.FindAll(IsSpSkill));
  if (!turn.IsDecided()) SelectRandomSkill(turn, GetAttackCandidates(turn));
}

void EnemyBattleAI::SelectRandomSkill(AITurn& turn, std::vector<const SkillConfig*> skills) {
  Random::Shuffle(skills);
  for (const SkillConfig* skill : skills) {
    if (turn.IsDecided()) return;
    // A taunter overrides PickTarget for single-target attacks alone.
    if (IsAttack(*skill) && IsSingleTarget(*skill))
      turn.UseOn(skill, turn.Taunter().Empty() ? PickTarget(turn.Opponents()) : turn.Taunter());
    else
      turn.Use(skill);
  }
}

}  // namespace sixfold
