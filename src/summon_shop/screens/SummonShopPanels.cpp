#include "summon_shop/screens/SummonShopPanels.h"

namespace sixfold {

OpenedPanel SummonShopPanels::HumanSummon() { return UnbuiltPanel(); }

OpenedPanel SummonShopPanels::ChaosSummon() { return UnbuiltPanel(); }

OpenedPanel SummonShopPanels::GoldShop(bool) { return UnbuiltPanel(); }

OpenedPanel SummonShopPanels::ChaosShop() { return UnbuiltPanel(); }

OpenedPanel SummonShopPanels::SkinGift(std::string) { return UnbuiltPanel(); }

}  // namespace sixfold
