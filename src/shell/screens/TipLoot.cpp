/*
 * Shows a reward's detail, or ready-made rich text, in a bubble; both ways end in the text
 * overload, which hides the bubble when there is no anchor.
 */
#include "shell/screens/TipLoot.h"

#include "shell/ui/LootDisplayUtil.h"

namespace sixfold {

void TipLoot::Describe(Fields& fields) {
  TipBubble::Describe(fields);
  fields("txtLootDesc", txtLootDesc);
}

void TipLoot::Show(const LootEntry& entry, const Node* anchor) { Show(LootDisplayUtil::GetDetail(entry), anchor); }

void TipLoot::Show(std::string richText, const Node* anchor) {
  if (!anchor) return Hide();
  ShowText(*txtLootDesc, std::move(richText), *anchor);
}

}  // namespace sixfold
