/*
 * Shows a gift's icon and name, lets the cell breathe, and passes the stored gift id to the
 * caller's handler on a tap. SetData calls EnsureBound itself, so it does not rely on Awake having
 * run.
 */
#include "summon_shop/screens/CelGift.h"

#include "engine/ui/Controls.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/PanelEffects.h"
#include "summon_shop/SkinGiftSystem.h"

namespace sixfold {

void CelGift::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgIcon", imgIcon)("txtName", txtName)("btnClick", btnClick, ".");
  fields("breathScale", breathScale)("breathDuration", breathDuration);
}

void CelGift::Awake() {
  EnsureBound();
  Bind(btnClick.Get(), [this] {
    // Handler and id are copied first: a handler that calls SetData on this cell would otherwise
    // replace both while they are in use.
    if (const auto click = onClick) click(std::string(giftId));
  });
  effects::SetBreathing(GetNode(), breathScale, breathDuration, true);
}

void CelGift::SetData(std::string id, std::string iconPath, const std::string& giftName, Color textColor,
                      std::function<void(const std::string&)> click) {
  EnsureBound();
  giftId = std::move(id);
  onClick = std::move(click);
  if (txtName) {
    txtName->SetText(giftName);
    // A colour with alpha 0 keeps the label's own colour.
    if (textColor.a > 0) txtName->SetColor(textColor);
  }
  // Needs the new giftId, so it follows the assignment above.
  RefreshRedDot();
  ShowPicture(imgIcon, iconPath);
}

void CelGift::RefreshRedDot() { SetRedDot(SkinGiftSystem::HasRedDot(giftId)); }

void CelGift::SetRedDot(bool show) {
  if (imgIcon) effects::ShowRedDot(redDot, imgIcon->GetNode(), {-4, -4}, show);
}

}  // namespace sixfold
