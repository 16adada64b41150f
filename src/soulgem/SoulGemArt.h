// The pictures of soul gems. Each is null when its file is missing.
#pragma once
#include "data/Enums.h"
#include "engine/assets/Sprite.h"

namespace sixfold {

class SoulGemArt {
 public:
  static const Sprite* LoadGemSprite(ElementType element);
  static const Sprite* LoadSlotSprite();
  static const Sprite* LoadOutlineSprite();
};

}  // namespace sixfold
