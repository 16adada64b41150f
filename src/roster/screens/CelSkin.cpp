/*
 * Fills one skin cell and reports a press with the skin's id; the in-use mark and the red dot can
 * be changed later without filling it again.
 */
#include "roster/screens/CelSkin.h"

#include "shell/ui/OptionalParts.h"
#include "shell/ui/PanelEffects.h"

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
  // Filling clears the mark, so the owner has to call SetInUse after SetData.
  SetInUse(false);
  SetRedDot(showRedDot);
  ShowPicture(imgIcon, headPath);
}

void CelSkin::SetRedDot(bool show) { effects::ShowRedDot(redDot, GetNode(), {-4, -4}, show, 32); }

}  // namespace sixfold
