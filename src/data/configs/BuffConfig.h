#pragma once
#include "data/Enums.h"
#include "data/configs/Config.h"

namespace sixfold {

struct BuffConfig : Config {
  sixfold::BuffId BuffId = {};
  std::string Name;
  SpriteRef Icon;
  bool Once = false;    // plays when applied and refreshed only, not again each round
  std::string TipText;  // floats above the character that receives it
  SIXFOLD_RECORD(BuffId, Name, Icon, Once, TipText)
};

}  // namespace sixfold
