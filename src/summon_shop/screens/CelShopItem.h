#pragma once
#include "summon_shop/screens/CelCartItem.h"

namespace sixfold {

struct ItemConfig;

// An item in the gold shop. A tap on it selects it and adds one to the cart.
class CelShopItem : public CelCartItem {
 public:
  void SetData(const ItemConfig& item, int unitPrice, int stock, std::function<void()> onSelect,
               QtyChanged onQtyChanged, CanIncrease canIncrease);
  void Describe(Fields& fields) override;

 private:
  Ref<Text> txtDesc, txtStock, txtOwned, txtCarried;
  Ref<Button> btnSelect;
};

}  // namespace sixfold
