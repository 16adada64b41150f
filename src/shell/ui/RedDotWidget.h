#pragma once
#include "engine/core/Node.h"

namespace sixfold {

// The small red badge for what is new or claimable. It is made hidden; whoever attached it shows and hides it.
class RedDotWidget {
 public:
  // At the parent's upper right corner, moved by the offset. None without a parent.
  static Node* Attach(Node* parent, Vec2 offset, float size);
};

}  // namespace sixfold
