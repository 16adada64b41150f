#pragma once
#include "data/Enums.h"
#include "data/configs/Config.h"

namespace sixfold {

// A potion, torch or the like, carried in the backpack.
struct ItemConfig : Config {
  std::string itemId = "XXX";
  std::string itemName = "中文名";
  SpriteRef icon;
  std::string description;
  int price = 100;
  int sellPrice = 0;  // 0: half the price
  int maxStack = 99;
  ItemEffectType effectType = ItemEffectType::HealHp;
  std::string effectParam;  // an amount or a percentage of HP or SP; a torch's steps of light
  std::string effectName;   // of the visual effect; blank for none
  bool requireTarget = true;
  bool shopAvailable = true;
  SIXFOLD_CONFIG((itemId, ItemId), (itemName, Name), (icon, Icon), (description, Description), (price, Price),
                 (sellPrice, SellPrice), (maxStack, MaxStack), (effectType, EffectType), (effectParam, EffectParam),
                 (effectName, EffectName), (requireTarget, RequireTarget), (shopAvailable, ShopAvailable))
};

}  // namespace sixfold
