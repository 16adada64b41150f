// What the rules of the scripted AIs have in common. For their bodies only.
#pragma once
#include "battle/buffs/BuffController.h"
#include "battle_ai/BattleAITools.h"

namespace sixfold::scripted {

using Tools = BattleAITools;
using Skills = BattleAITools::Skills;
using Decision = std::optional<BattleDecision>;

template <class Which>
CharacterList Only(CharacterList characters, Which which) {
  std::erase_if(characters, [&](const Ref<Character>& character) { return !which(*character); });
  return characters;
}

inline bool IsSpSkill(const SkillConfig& skill) { return skill.isSpSkill; }
inline bool IsOrdinary(const SkillConfig& skill) { return !skill.isSpSkill; }
inline auto HasId(std::string_view skillId) {
  return [skillId](const SkillConfig& skill) { return skill.skillId == skillId; };
}
inline const SkillConfig* FindSpSkill(const Skills& usable) {
  const auto found = std::ranges::find_if(usable, [](const SkillConfig* skill) { return skill->isSpSkill; });
  return found == usable.end() ? nullptr : *found;
}

// Whom single attacks may aim at: a taunter alone.
inline CharacterList WithoutTaunt(Character* actor, const CharacterList& opponents) {
  Character* taunter = Tools::GetValidTaunter(actor);
  return taunter ? CharacterList{taunter} : opponents;
}

// Whether the actor's own debuff of this kind is missing, or runs out with the next round.
template <class B>
auto NeedsOwn(const Character* actor) {
  return [actor](const Character& target) {
    for (const auto& buff : target.GetBuffController().template GetBuffsByType<B>())
      if (buff->Source() == actor) return buff->Remaining() < 2;
    return true;
  };
}

// The one that the element hurts most; of equals the one with the least health.
inline Character* PickPrey(ElementType element, const CharacterList& candidates) {
  return Tools::Lowest(candidates, [element](const Character& target) {
    return std::pair(-Tools::GetElementFactor(element, &target), Tools::Hp(target));
  });
}

}  // namespace sixfold::scripted
