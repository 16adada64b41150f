// Opens the panels of summons and shops for other folders, which then need not include them.
#pragma once
#include "shell/ui/OpenedPanel.h"

namespace sixfold {

class SummonShopPanels {
 public:
  static OpenedPanel HumanSummon();
  static OpenedPanel ChaosSummon();
  static OpenedPanel GoldShop(bool selling);
  static OpenedPanel ChaosShop();
  static OpenedPanel SkinGift(std::string giftId);
};

}  // namespace sixfold
