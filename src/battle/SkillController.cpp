/*
 * Holds a fighter's skills in the order of their ids and looks them up by a linear search.
 */
#include "battle/SkillController.h"

#include "data/ConfigManager.h"
#include "engine/core/Log.h"

namespace sixfold {

void SkillController::InitSkills(Character* owner, const std::vector<std::string>& skillIds) {
  skills.clear();
  for (const std::string& id : skillIds) {
    const SkillConfig* config = ConfigManager::FindSkillConfig(id);
    // An unknown id gets past this check and is left to Skill::Create, which warns and returns
    // null.
    if (config && config->isAssist)
      Log::Warning(Format("援助专用技能 {0} 不应出现在战斗技能列表中，已跳过", id));
    else if (const Shared<Skill> skill = Skill::Create(owner, id))
      skills.push_back(skill);
  }
}

// The pointer does not own the skill; InitSkills gives up the controller's share in it.
Skill* SkillController::GetSkill(std::string_view skillId) const {
  for (const Shared<Skill>& skill : skills)
    if (skill->SkillId() == skillId) return skill.Get();
  return nullptr;
}

void SkillController::EnsureSkill(Character* owner, const std::string& skillId) {
  // Keeps an existing skill instead of adding a second one with the same id.
  if (GetSkill(skillId)) return;
  if (const Shared<Skill> skill = Skill::Create(owner, skillId)) skills.push_back(skill);
}

}  // namespace sixfold
