// The nine alignments in a rectangle, for layout groups and texts.
#pragma once
#include "engine/core/Enum.h"
#include "engine/core/Geometry.h"

namespace sixfold {

SIXFOLD_ENUM(Align, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter,
             LowerRight)

// The share of the free space that lies left of, and above, what is aligned: 0, a half or 1.
constexpr Vec2 FreeBefore(Align align) { return {float(int(align) % 3) / 2, float(int(align) / 3) / 2}; }

}  // namespace sixfold
