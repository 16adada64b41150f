/*
 * Maps each summon or shop entry point to OpenWith for its concrete panel class, so callers depend
 * only on OpenedPanel. Arguments such as the gift id are passed on to the panel being opened.
 */
#include "summon_shop/screens/SummonShopPanels.h"

#include "shell/ui/OpenWith.h"
#include "summon_shop/screens/PnlShop.h"
#include "summon_shop/screens/PnlShopChaos.h"
#include "summon_shop/screens/PnlSkinGift.h"
#include "summon_shop/screens/PnlSummonChaos.h"
#include "summon_shop/screens/PnlSummonHuman.h"

namespace sixfold {

OpenedPanel SummonShopPanels::HumanSummon() { return OpenWith<PnlSummonHuman>(); }

OpenedPanel SummonShopPanels::ChaosSummon() { return OpenWith<PnlSummonChaos>(); }

// The flag becomes the shop's mode here: true opens it for selling, false for buying.
OpenedPanel SummonShopPanels::GoldShop(bool selling) {
  return OpenWith<PnlShop>(selling ? PnlShop::Mode::Sell : PnlShop::Mode::Buy);
}

OpenedPanel SummonShopPanels::ChaosShop() { return OpenWith<PnlShopChaos>(); }

OpenedPanel SummonShopPanels::SkinGift(std::string giftId) { return OpenWith<PnlSkinGift>(std::move(giftId)); }

}  // namespace sixfold
