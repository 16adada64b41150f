/*
 * Supplies the choices in which some beasts differ: which skills count as attacks, whom to aim at,
 * and when an SP skill is allowed. The methods keep no state and work only on what they are given,
 * mostly through BattleAITools.
 */
#include "battle_ai/BeastBattleAIs.h"

#include "battle/BattleScene.h"

namespace sixfold {
namespace {

using Skills = BattleAITools::Skills;

Skills OrdinaryAttacks(const Skills& usable) {
  return BattleAITools::Only(
      usable, [](const SkillConfig& skill) { return !skill.isSpSkill && skill.intent == SkillIntent::Attack; });
}

}  // namespace

// A bear does anything it can.
Skills BearBattleAI::GetAttackCandidates(const Skills& usable) {
  return BattleAITools::Only(usable, [](const SkillConfig& skill) { return !skill.isSpSkill; });
}
Character* BearBattleAI::PickTarget(const CharacterList& opponents) { return BattleAITools::PickRandom(opponents); }

// Boars and wolves go for the weakest.
Skills BoarBattleAI::GetAttackCandidates(const Skills& usable) { return OrdinaryAttacks(usable); }
// Of equals the earlier one is taken: with 30, 12 and 12 HP it is the second opponent. The result
// is null when there are no opponents.
Character* BoarBattleAI::PickTarget(const CharacterList& opponents) {
  return BattleAITools::Lowest(opponents, BattleAITools::Hp);
}
Skills WolfBattleAI::GetAttackCandidates(const Skills& usable) { return OrdinaryAttacks(usable); }
Character* WolfBattleAI::PickTarget(const CharacterList& opponents) {
  return BattleAITools::Lowest(opponents, BattleAITools::Hp);
}

// Only these two ids pass, so another attack is ignored even if usable, and the list is empty when
// neither is available.
Skills DemonHostBattleAI::GetAttackCandidates(const Skills& usable) {
  return BattleAITools::Only(usable, [](const SkillConfig& skill) {
    return !skill.isSpSkill && (skill.skillId == "DemonHostCard" || skill.skillId == "DemonHostClaw");
  });
}
Character* DemonHostBattleAI::PickTarget(const CharacterList& opponents) {
  return BattleAITools::PickRandom(opponents);
}

bool MouseBattleAI::CanUseSpSkill(Character* actor, BattleScene* scene, const SkillConfig&) {
  return scene->HasSummonVacancy(actor);
}

bool SlimeBattleAI::CanUseSpSkill(Character* actor, BattleScene*, const SkillConfig&) {
  // With a maximum of 101, 50 HP passes (100) and 51 does not (102). The doubling must not
  // overflow, since a negative product would pass at high health.
  return MultiplySaturated(BattleAITools::Hp(*actor), 2) <= actor->BattleAttributes().MaxHp();
}

}  // namespace sixfold
