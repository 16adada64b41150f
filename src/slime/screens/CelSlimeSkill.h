// A skill in the slimes' picker. A tap chooses it; a long press only shows its tip.
#pragma once
#include <functional>
#include <string>

#include "data/Enums.h"
#include "engine/ui/Graphic.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class CelSlimeSkill : public UIBase {
 public:
  // `slotLabel` names another slot that holds the skill, or is empty.
  void SetData(std::string skillId, std::string skillName, ElementType element, const Sprite* typeIcon,
               std::string slotLabel, std::function<void()> onClick);
  void SetAsAction(std::string label, const Sprite* icon, std::function<void()> onClick);  // a cell without a skill
  void Describe(Fields& fields) override;

 private:
  Ref<Image> imgTypeIcon, imgElementBadge;
  Ref<Text> txtName, txtElement, slotBadge;
};

}  // namespace sixfold
