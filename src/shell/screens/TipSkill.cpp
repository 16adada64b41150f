/*
 * Shows a skill's built description in a bubble, or hides the bubble without a skill or an anchor.
 */
#include "shell/screens/TipSkill.h"

#include "battle/SkillDescriptionBuilder.h"
#include "data/ConfigManager.h"

namespace sixfold {

void TipSkill::Describe(Fields& fields) {
  TipBubble::Describe(fields);
  fields("txtSkillDesc", txtSkillDesc);
}

void TipSkill::Show(const std::string& skillId, const Node* anchor, std::optional<TipAlign> align,
                    std::optional<Vec2> spacing) {
  const SkillConfig* skill = ConfigManager::FindSkillConfig(skillId);
  if (!skill || !anchor) return Hide();
  // Must come before ShowText, which places the bubble by the side and spacing set here.
  ApplyPosition(align, spacing);
  ShowText(*txtSkillDesc, SkillDescriptionBuilder::Build(skill), *anchor);
}

}  // namespace sixfold
