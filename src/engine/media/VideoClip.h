// A video.
#pragma once
#include "engine/assets/Assets.h"

namespace sixfold {

struct VideoClip : Asset {};

}  // namespace sixfold
