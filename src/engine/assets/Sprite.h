// A texture with its size, pivot and border.
#pragma once
#include <memory>

#include "engine/assets/Assets.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Texture.h"

namespace sixfold {

struct Sprite : Asset {
  std::shared_ptr<Texture> texture;
  Vec2 size;      // canvas units; 100 are one world unit
  Border border;  // if set, the sprite is nine-sliced
  Vec2 pivot{0.5f, 0.5f};
};

// For per-frame lookups: a missing sprite is reported once, and the reference is then cleared.
const Sprite* LoadOnce(SpriteRef& ref);

}  // namespace sixfold
