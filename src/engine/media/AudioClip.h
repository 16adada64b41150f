// A sound or a piece of music.
#pragma once
#include "engine/assets/Assets.h"

namespace sixfold {

struct AudioClip : Asset {
  float length = 0;  // seconds
};

}  // namespace sixfold
