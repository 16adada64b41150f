/*
 * Declares AIs that each replace one or two choices of a base class and inherit the rest. Those
 * derived from EnemyBattleAI supply the attack candidates and the target, the others a condition
 * for the SP skill.
 */
#pragma once
#include "battle_ai/EnemyBattleAI.h"

namespace sixfold {

class BearBattleAI final : public EnemyBattleAI {
  // Wider than its name: heals and buffs count too, if they are no SP skills.
  BattleAITools::Skills GetAttackCandidates(const BattleAITools::Skills& usable) override;
  Character* PickTarget(const CharacterList& opponents) override;
};

class BoarBattleAI final : public EnemyBattleAI {
  BattleAITools::Skills GetAttackCandidates(const BattleAITools::Skills& usable) override;
  Character* PickTarget(const CharacterList& opponents) override;
};

class WolfBattleAI final : public EnemyBattleAI {
  // The same choices as the boar's, so a change to one does not reach the other.
  BattleAITools::Skills GetAttackCandidates(const BattleAITools::Skills& usable) override;
  Character* PickTarget(const CharacterList& opponents) override;
};

class DemonHostBattleAI final : public EnemyBattleAI {
  // Goes by fixed skill ids, not by intent.
  BattleAITools::Skills GetAttackCandidates(const BattleAITools::Skills& usable) override;
  Character* PickTarget(const CharacterList& opponents) override;
};

class MouseBattleAI final : public DefaultBattleAI {  // its SP skill calls others: only where there is room
  bool CanUseSpSkill(Character* actor, BattleScene* scene, const SkillConfig& skill) override;
};

class SlimeBattleAI final : public DefaultBattleAI {  // saves its SP skill for half its health
  bool CanUseSpSkill(Character* actor, BattleScene* scene, const SkillConfig& skill) override;
};

}  // namespace sixfold
