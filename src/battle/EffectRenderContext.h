#pragma once
#include "engine/ui/Canvas.h"

namespace sixfold {

// Where an effect on a fighter is drawn.
struct EffectRenderContext {
  Vec2 Position;  // in the world
  SortingLayer Layer = SortingLayer::Default;
  int SortingOrder = 1;  // added to the order of each of the effect's sprites
};

}  // namespace sixfold
