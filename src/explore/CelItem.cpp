/*
 * Accepts an item's data and a highlight flag, and changes nothing.
 */
#include "explore/CelItem.h"

namespace sixfold {

void CelItem::SetData(const ItemConfig*, int, std::function<void(const std::string&)>) {}
void CelItem::SetHighlight(bool) {}

}  // namespace sixfold
