#pragma once
#include "data/Enums.h"
#include "data/configs/Config.h"

namespace sixfold {

struct ChaosShopEntry {
  ChaosGoodsType goodsType = ChaosGoodsType::SweepTicket;
  std::string itemId;  // of Item goods
  std::string goodsName;
  std::string iconPath;
  int price = 1;
  bool useCrystal = false;  // paid in crystals instead of chaos crystals
  int count = 1;            // for one purchase
  SIXFOLD_RECORD(goodsType, itemId, goodsName, iconPath, price, useCrystal, count)

  // The key for purchase counters: per item for item goods, otherwise per goods type.
  std::string GoodsId() const { return goodsType == ChaosGoodsType::Item ? itemId : std::string(ToName(goodsType)); }
};

struct ChaosShopConfig : Config {
  std::vector<ChaosShopEntry> goods;
  SIXFOLD_CONFIG((goods, Goods))
};

}  // namespace sixfold
