#include "shell/screens/CelLoot.h"

#include "engine/core/Text.h"
#include "shell/ui/LootDisplayUtil.h"

namespace sixfold {

void CelLoot::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgBg", imgBg)("imgIcon", imgIcon)("txtCount", txtCount)("txtCorner", txtCorner)("txtLabel", txtLabel);
  fields("btnSelect", btnSelect)("bgTint", bgTint);
}

Task<> CelLoot::SetData(LootEntry newEntry, Clicked onClick) {
  entry = std::move(newEntry);
  Bind(btnSelect.Get(), [this, onClick] {
    if (onClick) onClick(LootEntry(entry), &GetNode());
  });
  if (txtCount) {
    txtCount->SetText(entry.Count < 2 ? "" : Format("×{0}", entry.Count));
    const float room = txtCount->GetNode().Size().x, wide = txtCount->PreferredWidth();
    if (wide > room && room > 0) txtCount->SetFontSize(txtCount->Style().size * room / wide);  // a great sum
  }
  if (txtCorner) txtCorner->SetText(LootDisplayUtil::GetCornerText(entry));
  if (txtLabel) txtLabel->SetText(LootDisplayUtil::GetLabelText(entry));
  const Color accent = LootDisplayUtil::GetAccent(entry);
  if (imgBg) imgBg->SetColor({accent.r * bgTint, accent.g * bgTint, accent.b * bgTint, 0.9f});

  const int token = ++iconToken;
  if (imgIcon) imgIcon->SetEnabled(false);
  const Sprite* icon = co_await LootDisplayUtil::LoadIcon(entry);
  if (!imgIcon || token != iconToken) co_return;
  imgIcon->SetSprite(icon);
  imgIcon->SetEnabled(icon != nullptr);
}

}  // namespace sixfold
