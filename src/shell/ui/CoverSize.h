#pragma once
#include <algorithm>

#include "engine/core/Node.h"

namespace sixfold {

// The smallest size at which a picture covers a node and keeps its proportions. A node without a size counts as the
// whole canvas.
inline Vec2 CoverSize(Vec2 picture, const Node* covered) {
  if (picture.x <= 0 || picture.y <= 0) return {};
  const Vec2 room = covered ? covered->Size() : Vec2{};
  const Vec2 area{room.x > 0 ? room.x : 1260, room.y > 0 ? room.y : 2800};
  return picture * std::max(area.x / picture.x, area.y / picture.y);
}

}  // namespace sixfold
