// The small animations that feeding, devouring and fusing share.
#pragma once
#include <functional>
#include <string>

#include "data/Enums.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Graphic.h"

namespace sixfold {

// A gem's picture that flies across a panel, shrinks on its way, and is destroyed when it arrives.
struct GemFlyDot {
  std::string name;
  ElementType element = ElementType::None;
  float size = 0;
  Vec2 from, to;  // world positions
  float delay = 0;
  float popInDuration = 0;  // 0: visible from the start, also during the delay
  float flyDuration = 0;
  float endScale = 1;
  std::function<void()> onArrival;
};

class GemEffects {
 public:
  static void Fly(Node& panel, const GemFlyDot& dot);
  static void Flash(Image* flash, float alpha, float seconds);  // from that alpha to 0
};

}  // namespace sixfold
