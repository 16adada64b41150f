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
  Skill* GetSkill(std::string_view skillId) const;                              // none when it lacks it
  void EnsureSkill(Character* owner, const std::string& skillId);

  // What the player has picked and still wants a target for; empty: nothing.
  const std::string& GetSelectedSkillId() const { return selectedSkillId; }
  void SetSelectedSkillId(std::string skillId) { selectedSkillId = std::move(skillId); }

 private:
  std::vector<Shared<Skill>> skills;
  std::string selectedSkillId;
};

}  // namespace sixfold
