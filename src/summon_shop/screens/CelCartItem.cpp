/*
 * Turns taps on plus and minus into a quantity from 0 to maxQty and reports each change to the
 * owner. Both buttons go through ChangeQty, which clamps, asks canIncrease and then reports, while
 * SetQty only stores and draws.
 */
#include "summon_shop/screens/CelCartItem.h"

#include "engine/ui/Controls.h"
#include "shell/ui/OptionalParts.h"

namespace sixfold {

void CelCartItem::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgIcon", imgIcon)("txtName", txtName)("txtPrice", txtPrice)("txtQty", txtQty);
  fields("btnPlus", btnPlus)("btnMinus", btnMinus)("imgHighlight", imgHighlight);
}

void CelCartItem::Awake() {
  Bind(btnPlus.Get(), [this] { Increase(); });
  Bind(btnMinus.Get(), [this] { ChangeQty(qty - 1); });
}

void CelCartItem::PutInto(ItemCounts& cart, const std::string& id, int qty) {
  if (qty > 0)
    cart.Set(id, qty);
  else
    cart.Remove(id);
}

void CelCartItem::SetCartEntry(std::string entryId, int limit, QtyChanged changed, CanIncrease mayIncrease) {
  id = std::move(entryId);
  maxQty = std::max(0, limit);
  onQtyChanged = std::move(changed);
  canIncrease = std::move(mayIncrease);
  ResetQty();
}

// At qty 3 with maxQty 3, plus asks for 4, is clamped back to 3 and ends here, so canIncrease is
// not asked. A decrease never needs permission.
void CelCartItem::ChangeQty(int newQty) {
  newQty = std::clamp(newQty, 0, maxQty);
  if (newQty == qty || (newQty > qty && canIncrease && !canIncrease(id))) return;
  SetQty(newQty);
  if (onQtyChanged) onQtyChanged(id, qty);
}

void CelCartItem::SetQty(int newQty) {
  qty = newQty;
  Show(imgHighlight, qty > 0);
  ShowText(txtQty, qty > 0 ? ToText(qty) : "");
}

}  // namespace sixfold
