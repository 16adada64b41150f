#pragma once
#include "engine/tween/Tween.h"

namespace sixfold {

// The eased progress for a fraction of the duration: exactly 0 at 0 and 1 at 1. In between it may overshoot.
float Eased(Ease ease, float overshoot, float part);

}  // namespace sixfold
