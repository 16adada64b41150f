/*
 * Registers the panels, cells and tip of summoning, the shops and the skin gifts by naming their
 * types in four RegisterClasses calls. A new type for these screens has to be added to one of the
 * lists, with its header included above.
 */
#include "summon_shop/RegisterSummonShop.h"

#include "summon_shop/screens/CelGift.h"
#include "summon_shop/screens/CelShopChaosItem.h"
#include "summon_shop/screens/CelShopItem.h"
#include "summon_shop/screens/CelSummonDirected.h"
#include "summon_shop/screens/CelSummonStar.h"
#include "summon_shop/screens/PnlShop.h"
#include "summon_shop/screens/PnlShopChaos.h"
#include "summon_shop/screens/PnlSkinGift.h"
#include "summon_shop/screens/PnlSummonChaos.h"
#include "summon_shop/screens/PnlSummonDirectedPick.h"
#include "summon_shop/screens/PnlSummonHuman.h"
#include "summon_shop/screens/TipSummonDetail.h"

namespace sixfold {

void RegisterSummonShopClasses() {
  RegisterClasses<PnlSummonHuman, PnlSummonChaos, CelSummonStar, TipSummonDetail>();
  RegisterClasses<PnlSummonDirectedPick, CelSummonDirected>();
  RegisterClasses<PnlShop, CelShopItem, PnlShopChaos, CelShopChaosItem>();
  RegisterClasses<PnlSkinGift, CelGift>();
}

}  // namespace sixfold
