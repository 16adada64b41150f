#include "summon_shop/screens/SummonShopPanels.h"

#include "shell/UIManager.h"
#include "summon_shop/screens/PnlShop.h"
#include "summon_shop/screens/PnlShopChaos.h"
#include "summon_shop/screens/PnlSkinGift.h"
#include "summon_shop/screens/PnlSummonChaos.h"
#include "summon_shop/screens/PnlSummonHuman.h"

namespace sixfold {
namespace {

template <class Panel, class... Arguments>
OpenedPanel Open(Arguments... arguments) {
  const Ref<Panel> panel = co_await UIManager::OpenPanel<Panel>();
  panel->Open(arguments...);
  co_return panel;
}

}  // namespace

OpenedPanel SummonShopPanels::HumanSummon() { return Open<PnlSummonHuman>(); }

OpenedPanel SummonShopPanels::ChaosSummon() { return Open<PnlSummonChaos>(); }

OpenedPanel SummonShopPanels::GoldShop(bool selling) {
  return Open<PnlShop>(selling ? PnlShop::Mode::Sell : PnlShop::Mode::Buy);
}

OpenedPanel SummonShopPanels::ChaosShop() { return Open<PnlShopChaos>(); }

OpenedPanel SummonShopPanels::SkinGift(std::string giftId) { return Open<PnlSkinGift>(std::move(giftId)); }

}  // namespace sixfold
