#pragma once
#include "engine/tween/Tween.h"

namespace sixfold {

// How far a value has come after that part of its time: exactly 0 at 0 and 1 at 1, in between it may lie outside.
float Eased(Ease ease, float overshoot, float part);

}  // namespace sixfold
