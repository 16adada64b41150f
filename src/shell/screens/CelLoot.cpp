/*
 * Fills a reward tile from a loot entry: texts and colours at once, the icon when its load ends.
 * BindComponents records the count's size and position from the template, and ShowCount starts
 * from these each time, so a reused cell does not carry over the previous entry's shrinking or
 * shift.
 */
#include "shell/screens/CelLoot.h"

#include "engine/core/Text.h"
#include "shell/ui/LootDisplayUtil.h"
#include "shell/ui/OptionalParts.h"

namespace sixfold {

void CelLoot::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgBg", imgBg)("imgIcon", imgIcon)("txtCount", txtCount)("txtCorner", txtCorner)("txtLabel", txtLabel);
  fields("btnSelect", btnSelect)("bgTint", bgTint);
}

void CelLoot::BindComponents() {
  if (!txtCount) return;
  countFontSize = txtCount->Style().size;
  countPosition = txtCount->GetNode().AnchoredPosition();
}

// The count is in the lower right corner, or in the upper right one if a label takes the bottom line. A large sum
// shrinks to fit.
void CelLoot::ShowCount(bool hasLabel) {
  if (!txtCount) return;
  Node& node = txtCount->GetNode();
  const float edge = hasLabel ? 1 : 0;  // its lists resize the cell later
  node.SetAnchors({0, edge}, {1, edge});
  // Measured from the upper edge the offset changes its sign: 8 above the bottom becomes 8 below
  // the top.
  node.SetAnchoredPosition({countPosition.x, hasLabel ? -countPosition.y : countPosition.y});
  txtCount->SetText(entry.Count < 2 ? "" : Format("×{0}", entry.Count));
  txtCount->SetFontSize(countFontSize);
  const float room = node.Size().x, width = txtCount->PreferredWidth();
  // A text 120 wide in a room of 90 goes from size 40 to 30.
  if (width > room && room > 0) txtCount->SetFontSize(countFontSize * room / width);
}

Task<> CelLoot::SetData(LootEntry newEntry, Clicked onClick) {
  entry = std::move(newEntry);
  Bind(btnSelect.Get(), [this, onClick] {
    if (onClick) onClick(LootEntry(entry), &GetNode());
  });
  // ShowCount needs the template's values; countFontSize is 0 until they are recorded.
  EnsureBound();
  const std::string label = LootDisplayUtil::GetLabelText(entry);
  ShowCount(!label.empty());
  ShowText(txtCorner, LootDisplayUtil::GetCornerText(entry));
  ShowText(txtLabel, label);
  const Color accent = LootDisplayUtil::GetAccent(entry);
  if (imgBg) imgBg->SetColor({accent.r * bgTint, accent.g * bgTint, accent.b * bgTint, 0.9f});

  // If a second call comes during the first load, iconToken is 2 when the load with token 1 ends,
  // and that icon is dropped.
  const int token = ++iconToken;
  if (imgIcon) imgIcon->SetEnabled(false);
  const Sprite* icon = co_await LootDisplayUtil::LoadIcon(entry);
  if (!imgIcon || token != iconToken) co_return;
  imgIcon->SetSprite(icon);
  imgIcon->SetEnabled(icon != nullptr);
}

}  // namespace sixfold
