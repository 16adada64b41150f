#include "summon_shop/RegisterSummonShop.h"

#include "summon_shop/screens/CelGift.h"

namespace sixfold {

void RegisterSummonShopClasses() { RegisterClasses<CelGift>(); }

}  // namespace sixfold
