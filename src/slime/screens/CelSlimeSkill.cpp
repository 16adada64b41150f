/*
 * Fills one cell of the skill picker and attaches its tap and long-press handlers. SetData does
 * all the work; SetAsAction passes it empty values to get a plain labelled cell. Both handlers own
 * copies of what they need, so the caller's strings may go away afterwards.
 */
#include "slime/screens/CelSlimeSkill.h"

#include "battle/SkillTypeUtil.h"
#include "data/GameColors.h"
#include "shell/UIManager.h"
#include "shell/screens/TipBubble.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/UIEventManager.h"

namespace sixfold {

constexpr Vec2 kSkillTipSpacing{0, 50};

void CelSlimeSkill::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgTypeIcon", imgTypeIcon)("txtName", txtName)("slotBadge", slotBadge);
  fields("imgElementBadge", imgElementBadge, "ElementBadge")("txtElement", txtElement);
}

void CelSlimeSkill::SetData(std::string skillId, std::string skillName, ElementType element, const Sprite* typeIcon,
                            std::string slotLabel, std::function<void()> onClick) {
  const Color color = GameColors::ForElement(element);
  ShowPicture(imgTypeIcon, typeIcon);
  txtName->SetText(std::move(skillName));
  txtName->SetColor(color);
  imgElementBadge->SetActive(element != ElementType::None);
  imgElementBadge->SetColor(color);
  txtElement->SetText(SkillTypeUtil::GetElementName(element));
  // The test must come before the move in the next line, which may leave slotLabel empty.
  slotBadge->SetActive(!slotLabel.empty());
  slotBadge->SetText(std::move(slotLabel));

  // The Button only shows the press. Its click would also follow a long press, which the listener's does not.
  UIEvent* presses = UIEventManager::GetListener(GetNode());
  // Assigning replaces the handler of an earlier SetData, so a reused cell runs one action per
  // tap.
  presses->onClick = [onClick = std::move(onClick)](Node*, const PointerEvent*) {
    PlayClickSound();
    if (onClick) onClick();
  };
  presses->onLongPress = [skillId = std::move(skillId)](Node* cell, const PointerEvent*) {
    if (!skillId.empty()) UIManager::ShowSkillTip(skillId, cell, TipAlign::Above, kSkillTipSpacing);
  };
}

void CelSlimeSkill::SetAsAction(std::string label, const Sprite* icon, std::function<void()> onClick) {
  // The empty id makes a long press do nothing, None hides the element badge and the empty slot
  // label hides the slot badge.
  SetData({}, std::move(label), ElementType::None, icon, {}, std::move(onClick));
}

}  // namespace sixfold
