// A picture with what the art says about it.
#pragma once
#include <memory>

#include "engine/assets/Assets.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Texture.h"

namespace sixfold {

struct Sprite : Asset {
  std::shared_ptr<Texture> texture;
  Vec2 size;      // canvas units; in the world 100 of them are one unit
  Border border;  // stretched by nine pieces when it has one
  Vec2 pivot{0.5f, 0.5f};
};

// For what asks in each frame: a missing sprite is reported once, and then the reference is none.
const Sprite* LoadOnce(SpriteRef& ref);

}  // namespace sixfold
