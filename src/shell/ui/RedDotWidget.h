#pragma once
#include "engine/core/Node.h"

namespace sixfold {

// The small red badge for something new or claimable. It starts hidden; the caller shows and hides it.
class RedDotWidget {
 public:
  // At the parent's upper right corner, moved by the offset. Null without a parent.
  static Node* Attach(Node* parent, Vec2 offset, float size);
};

}  // namespace sixfold
