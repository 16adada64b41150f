#pragma once
#include "data/Enums.h"
#include "data/configs/Config.h"

namespace sixfold {

// An accessory with one battle effect that grows with its rank.
struct TrinketConfig : Config {
  std::string trinketId = "XXX";
  std::string trinketName = "中文名";
  SpriteRef icon;
  std::string description;                   // "{0}" stands for the effect's value
  CoreType coreType = CoreType::CrimsonEye;  // the core that it costs
  int unlockLevel = 0;                       // highest cleared level needed
  bool exclusiveUnlock = false;              // only its own game mode gives it
  TrinketEffectType effectType = TrinketEffectType::FirstRoundDamage;
  std::string effectParam = "10,5";  // value at rank 0 and growth for each rank
  SIXFOLD_CONFIG((trinketId, TrinketId), (trinketName, Name), (icon, Icon), (description, Description),
                 (coreType, GetCoreType), (unlockLevel, UnlockLevel), (exclusiveUnlock, ExclusiveUnlock),
                 (effectType, EffectType), (effectParam, EffectParam))
};

}  // namespace sixfold
