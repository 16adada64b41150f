// The pictures of soul gems. Each is null when its file is missing.
#pragma once
#include "data/Enums.h"
#include "engine/assets/Sprite.h"
#include "engine/core/Flow.h"

namespace sixfold {

class SoulGemArt {
 public:
  // Assets load at once and stay cached, so views need not wait; the task is for callers that await all their icons.
  static const Sprite* GemSprite(ElementType element);
  static Task<const Sprite*> LoadGemSprite(ElementType element) { co_return GemSprite(element); }
  static const Sprite* LoadSlotSprite();
  static const Sprite* LoadOutlineSprite();
};

}  // namespace sixfold
