#include "battle_ai/EnemyBattleAI.h"

#include "engine/platform/Random.h"

namespace sixfold {

std::optional<BattleDecision> EnemyBattleAI::Decide(Character* actor, BattleScene* scene) {
  const BattleAITools::Skills usable = actor->GetUsableSkills();
  const auto isSpSkill = [](const SkillConfig& skill) { return skill.isSpSkill; };
  if (auto decision = SelectRandomSkill(actor, scene, BattleAITools::Only(usable, isSpSkill))) return decision;
  if (auto decision = SelectRandomSkill(actor, scene, GetAttackCandidates(usable))) return decision;
  return FallBack(actor, scene);
}

std::optional<BattleDecision> EnemyBattleAI::SelectRandomSkill(Character* actor, BattleScene* scene,
                                                               BattleAITools::Skills skills) {
  Random::Shuffle(skills);
  for (const SkillConfig* skill : skills) {
    CharacterList targets = ResolveTargets(actor, scene, *skill);
    if (!targets.empty() || skill->skillTargetType == SkillTargetType::Self)
      return BattleDecision{skill->skillId, std::move(targets)};
  }
  return {};
}

CharacterList EnemyBattleAI::ResolveTargets(Character* actor, BattleScene* scene, const SkillConfig& skill) {
  if (skill.intent != SkillIntent::Attack || !BattleTargetSelector::IsSingleTarget(skill.skillTargetType))
    return BattleTargetSelector::SelectTargets(actor, &skill, scene);
  if (Character* taunter = BattleAITools::GetValidTaunter(actor)) return {taunter};
  Character* target = PickTarget(BattleTargetSelector::GetAliveOpponents(actor, scene, false));
  return target ? CharacterList{target} : CharacterList{};
}

}  // namespace sixfold
