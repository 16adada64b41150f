// The steps that AIs are made of.
#pragma once
#include <algorithm>
#include <functional>
#include <optional>
#include <string_view>
#include <vector>

#include "battle/BattleTargetSelector.h"
#include "battle_ai/IBattleAI.h"

namespace sixfold {

class BattleAITools {
 public:
  using Skills = std::vector<const SkillConfig*>;
  template <class Which>
  static Skills Only(Skills skills, Which which) {
    std::erase_if(skills, [&](const SkillConfig* skill) { return !which(*skill); });
    return skills;
  }
  static const SkillConfig* FindSkill(const Skills& usable, std::string_view skillId);  // never an SP skill

  // The skill on the targets that the battle picks for it; none when there are no targets.
  static std::optional<BattleDecision> CreateDecision(Character* actor, BattleScene* scene, const SkillConfig& skill);
  static std::optional<BattleDecision> SelectFirstValid(Character* actor, BattleScene* scene, const Skills& skills);
  static std::optional<BattleDecision> TrySkill(Character* actor, BattleScene* scene, const Skills& usable,
                                                std::string_view skillId);  // an SP skill too
  static BattleDecision Decide(const SkillConfig& skill, Character* target) { return {skill.skillId, {target}}; }

  static Character* GetValidTaunter(Character* actor);  // none unless it lives and can be seen
  static float GetElementFactor(ElementType element, const Character* target);
  static Character* PickRandom(const CharacterList& candidates);  // none of none

  // The first of an order; of equals the one that stands first.
  template <class Key>
  static Character* Lowest(const CharacterList& candidates, Key key) {
    return First(candidates, key, std::less<>());
  }
  template <class Key>
  static Character* Highest(const CharacterList& candidates, Key key) {
    return First(candidates, key, std::greater<>());
  }
  static int Hp(const Character& character) { return character.BattleAttributes().hp; }
  static float HpRate(const Character& character) { return BattleTargetSelector::GetHpRate(&character); }

 private:
  template <class Key, class Order>
  static Character* First(const CharacterList& candidates, Key key, Order order) {
    const auto of = [&](const Ref<Character>& candidate) { return std::invoke(key, *candidate); };
    const auto first = std::ranges::min_element(candidates, order, of);
    return first == candidates.end() ? nullptr : first->Get();
  }
};

}  // namespace sixfold
