#pragma once
#include "summon_shop/screens/CelCartItem.h"

namespace sixfold {

struct ChaosShopEntry;

// One of the chaos shop's goods, priced in crystals or chaos crystals.
class CelShopChaosItem : public CelCartItem {
 public:
  void SetData(const ChaosShopEntry& entry, QtyChanged onQtyChanged, CanIncrease canIncrease);
  void Describe(Fields& fields) override;

 private:
  Ref<Image> imgPriceIcon;
};

}  // namespace sixfold
