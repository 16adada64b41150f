/*
 * Runs an AI's rules on a fresh AITurn and hands back what they decided. ScriptedBattleAI turns to
 * a default AI of its own when its rules decide nothing.
 */
#include "battle_ai/DefaultBattleAI.h"

#include "battle/Character.h"
#include "battle_ai/LearntSkills.h"
#include "data/configs/SkillConfig.h"

namespace sixfold {

using namespace ai;

std::optional<BattleDecision> RuleBattleAI::Decide(Character* actor, BattleScene* scene) {
  AITurn turn(actor, scene);
  ApplyRules(turn);
  // Does nothing if a rule has already decided.
  if (turn.HasLearnt()) turn.UseForSp();
  return turn.TakeDecision();
}

std::optional<BattleDecision> ScriptedBattleAI::Decide(Character* actor, BattleScene* scene) {
  AITurn turn(actor, scene);
  ApplyRules(turn);
  // The fallback builds its own turn, and its opening buff waits until the script first finds
  // nothing to do.
  return turn.IsDecided() ? turn.TakeDecision() : fallbackAI.Decide(actor, scene);
}

void DefaultBattleAI::ApplyRules(AITurn& turn) {
  const auto useOrdinary = [&](SkillIntent intent) {
    turn.UseFirstValid([intent](const SkillConfig& skill) { return IsOrdinary(skill) && skill.intent == intent; });
  };
  const auto isWounded = [](const Character& ally) { return Hp(ally) < MaxHp(ally); };
  // Hidden opponents count, so one visible and one hidden make two.
  const bool facesOne = turn.OpponentsWithHidden().Count() == 1;

  turn.UseFirstValid([&](const SkillConfig& skill) { return IsSpSkill(skill) && CanUseSpSkill(turn, skill); });
  // The flag is set even when an SP skill has already decided, so the buff is then forgone.
  if (!std::exchange(hasTakenTurn, true)) useOrdinary(SkillIntent::Buff);
  if (turn.Allies().Any(isWounded)) useOrdinary(SkillIntent::Heal);
  useOrdinary(SkillIntent::Debuff);
  const bool isUnusual = turn.HasLearnt() || IsTrainedAnew(*turn.Actor().Data());
  const auto isGoodAttack = [&](const SkillConfig& skill) {
    return IsOrdinaryAttack(skill) && (!isUnusual || IsGoodAt(turn, skill));
  };
  // Single-target attacks against one opponent, the wider ones otherwise. The next rules drop
  // first this condition, then the demand for a good attack.
  turn.UseFirstValid(
      [&](const SkillConfig& skill) { return isGoodAttack(skill) && IsSingleTarget(skill) == facesOne; });
  turn.UseFirstValid(isGoodAttack);
  useOrdinary(SkillIntent::Attack);
  turn.UseFirstValid(IsOrdinary);
}

bool DefaultBattleAI::CanUseSpSkill(const AITurn&, const SkillConfig&) { return true; }

// The factory links to this instantiation.
template std::unique_ptr<IBattleAI> MakeBattleAI<DefaultBattleAI>();

}  // namespace sixfold
