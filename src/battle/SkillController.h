#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "battle/Skill.h"

namespace sixfold {

// A fighter's skills.
class SkillController {
 public:
  void InitSkills(Character* owner, const std::vector<std::string>& skillIds);  // without assist skills
  Skill* GetSkill(std::string_view skillId) const;                              // null if the fighter lacks it
  void EnsureSkill(Character* owner, const std::string& skillId);

  // The skill that the player has picked and that still needs a target; empty if there is none.
  const std::string& GetSelectedSkillId() const { return selectedSkillId; }
  void SetSelectedSkillId(std::string skillId) { selectedSkillId = std::move(skillId); }

 private:
  std::vector<Shared<Skill>> skills;
  std::string selectedSkillId;
};

}  // namespace sixfold
