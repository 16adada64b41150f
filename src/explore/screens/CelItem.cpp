/*
 * Shows one item in a list cell and, on a click, hands that item's id to the callback given with
 * the data. SetData may run again on the same cell: it replaces id and callback together and drops
 * the highlight.
 */
#include "explore/screens/CelItem.h"

#include "data/configs/ItemConfig.h"
#include "engine/ui/Controls.h"
#include "shell/ui/OptionalParts.h"

namespace sixfold {

void CelItem::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgIcon", imgIcon)("txtName", txtName)("txtCount", txtCount)("imgHighlight", imgHighlight);
  fields("btnSelect", btnSelect, "?");
}

void CelItem::Awake() {
  // The prefab field is optional; without it the cell uses its own Button.
  if (!btnSelect) btnSelect = Get<Button>();
  Bind(btnSelect.Get(), [this] { OnClick(); });
  SetHighlight(false);
}

void CelItem::SetData(const ItemConfig* config, int count, std::function<void(const std::string&)> callback) {
  itemId = config ? config->ItemId() : std::string();
  onSelect = std::move(callback);
  SetHighlight(false);
  ShowPicture(imgIcon, config ? config->Icon().Get() : nullptr);
  txtName->SetText(config ? config->Name() : std::string());
  txtCount->SetText(ToText(count));
}

void CelItem::SetHighlight(bool flag) { imgHighlight->SetActive(flag); }

// The click may make the list anew, and this cell go.
void CelItem::OnClick() {
  if (const auto callback = onSelect) callback(std::string(itemId));
}

}  // namespace sixfold
