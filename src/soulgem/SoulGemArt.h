#pragma once
#include "data/Enums.h"
#include "engine/assets/Sprite.h"
#include "engine/core/Flow.h"

namespace sixfold {

class SoulGemArt {
 public:
  static Task<const Sprite*> LoadGemSprite(ElementType element);
};

}  // namespace sixfold
