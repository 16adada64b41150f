/*
 * Small stateless steps for choosing a skill and a target. The skill helpers search a list of
 * usable skills and pass what they find to CreateDecision, which adds the targets; an empty result
 * lets the caller try something else.
 */
#include "battle_ai/BattleAITools.h"

#include "battle/ElementUtil.h"
#include "engine/platform/Random.h"

namespace sixfold {

// Both conditions are part of the search, so an SP skill with the same id does not hide an
// ordinary one behind it.
const SkillConfig* BattleAITools::FindSkill(const Skills& usable, std::string_view skillId) {
  const auto found =
      std::ranges::find_if(usable, [&](const auto* skill) { return !skill->isSpSkill && skill->skillId == skillId; });
  return found == usable.end() ? nullptr : *found;
}

std::optional<BattleDecision> BattleAITools::CreateDecision(Character* actor, BattleScene* scene,
                                                            const SkillConfig& skill) {
  CharacterList targets = BattleTargetSelector::SelectTargets(actor, &skill, scene);
  // A skill on oneself is accepted even with an empty target list; any other skill needs a target.
  if (targets.empty() && skill.skillTargetType != SkillTargetType::Self) return {};
  return BattleDecision{skill.skillId, std::move(targets)};
}

std::optional<BattleDecision> BattleAITools::SelectFirstValid(Character* actor, BattleScene* scene,
                                                              const Skills& skills) {
  // The order of the list is the priority: the first skill that yields a decision ends the search.
  for (const SkillConfig* skill : skills)
    if (auto decision = CreateDecision(actor, scene, *skill)) return decision;
  return {};
}

// Empty both when the skill is not usable and when it has no targets; the caller cannot tell
// which.
std::optional<BattleDecision> BattleAITools::TrySkill(Character* actor, BattleScene* scene, const Skills& usable,
                                                      std::string_view skillId) {
  const auto found =
      std::ranges::find(usable, skillId, [](const auto* skill) { return std::string_view(skill->skillId); });
  return found == usable.end() ? std::nullopt : CreateDecision(actor, scene, **found);
}

Character* BattleAITools::GetValidTaunter(Character* actor) {
  Character* taunter = actor->IsTaunted() ? actor->GetTaunter() : nullptr;
  return BattleTargetSelector::IsAlive(taunter) ? taunter : nullptr;
}
float BattleAITools::GetElementFactor(ElementType element, const Character* target) {
  return ElementUtil::GetDamageMultiplier(ElementUtil::GetRelation(element, target->Data()->GetElement()));
}
Character* BattleAITools::PickRandom(const CharacterList& candidates) {
  // An empty list is caught before the draw, as it has no valid index.
  return candidates.empty() ? nullptr : candidates[size_t(Random::Range(0, int(candidates.size())))].Get();
}

}  // namespace sixfold
