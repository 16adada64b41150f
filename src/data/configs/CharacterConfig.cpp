/*
 * Reads values out of a character's record: an attribute by its key, the ids of its skills, and
 * messages about skills that stand in the wrong place.
 */
#include "data/configs/CharacterConfig.h"

#include "data/configs/SkillConfig.h"

namespace sixfold {

int CharacterAttributesConfig::Get(AttributeKey primary) const {
  switch (primary) {
    case AttributeKey::Strength:
      return Strength;
    case AttributeKey::Intelligence:
      return Intelligence;
    case AttributeKey::Constitution:
      return Constitution;
    case AttributeKey::Tenacity:
      return Tenacity;
    case AttributeKey::Agility:
      return Agility;
    case AttributeKey::Luck:
      return Luck;
    default:
      return 0;
  }
}

std::vector<std::string> CharacterConfig::SkillIds() const {
  std::vector<std::string> ids;
  for (const auto& skill : skills) ids.push_back(skill.Id());
  return ids;
}

// An unknown id and a skill without isAssist both come out as empty text. Of the two, Problems()
// reports only the second; the data check finds unknown ids on its own.
std::string CharacterConfig::AssistSkillId() const {
  const SkillConfig* skill = assistSkill.Get();
  return skill && skill->isAssist ? skill->skillId : "";
}

std::vector<std::string> CharacterConfig::Problems() const {
  std::vector<std::string> problems;
  const auto add = [&](std::string_view text, const SkillConfig& skill, std::string_view advice) {
    problems.push_back(Format("[{0}] {1}（{2}）{3}", characterId, text, skill.skillId, advice));
  };
  if (const SkillConfig* assist = assistSkill.Get()) {
    if (!assist->isAssist)
      add("assistSkill 挂了非援助技能", *assist, "，请勾选其 isAssist 或更换技能");
    else if (assist->assistEffects.empty())
      add("援助技能", *assist, "未配置 assistEffects 效果列表，援助将不生效");
  }
  // References that find no record are passed over here, since there is no skill whose flag could
  // be tested.
  for (const auto& ref : skills) {
    const SkillConfig* skill = ref.Get();
    if (skill && skill->isAssist) add("战斗技能列表里混入了援助专用技能", *skill, "，请移除");
  }
  return problems;
}

}  // namespace sixfold
