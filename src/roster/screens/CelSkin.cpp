#include "roster/screens/CelSkin.h"

#include "engine/assets/Assets.h"
#include "shell/ui/PanelEffects.h"
#include "shell/ui/RedDotWidget.h"

namespace sixfold {

void CelSkin::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgIcon", imgIcon)("txtName", txtName)("inUseRoot", inUseRoot)("btnSelect", btnSelect, ".");
}

void CelSkin::SetData(std::string id, std::string skinName, const std::string& headPath, bool showRedDot,
                      std::function<void(std::string)> onSelect) {
  skinId = std::move(id);
  Bind(btnSelect.Get(), [this, onSelect] { onSelect(skinId); });
  txtName->SetText(std::move(skinName));
  SetInUse(false);
  SetRedDot(showRedDot);
  effects::ShowSprite(*imgIcon, headPath.empty() ? nullptr : Assets::Load<Sprite>(headPath));
}

void CelSkin::SetRedDot(bool show) {
  if (!redDot && show) redDot = RedDotWidget::Attach(&GetNode(), {-4, -4}, 32);
  if (redDot) redDot->SetActive(show);
}

}  // namespace sixfold
