/*
 * Shows an item's configured description in a bubble, and hides the bubble if the item or the
 * anchor is missing, so that no earlier text stays up.
 */
#include "shell/screens/TipItem.h"

#include "data/ConfigManager.h"
#include "data/configs/ItemConfig.h"

namespace sixfold {

void TipItem::Describe(Fields& fields) {
  TipBubble::Describe(fields);
  fields("txtItemDesc", txtItemDesc)("btnBlocker", btnBlocker, "?.");
}

void TipItem::Awake() {
  TipBubble::Awake();
  if (btnBlocker) btnBlocker->SetInteractable(false);
}

void TipItem::Show(const std::string& itemId, const Node* anchor) {
  const ItemConfig* item = ConfigManager::FindItemConfig(itemId);
  if (!item || !anchor) return Hide();
  ShowText(*txtItemDesc, item->description, *anchor);
}

}  // namespace sixfold
