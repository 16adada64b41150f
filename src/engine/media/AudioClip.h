// A sound or a piece of music, an Ogg Vorbis file. Whoever plays it reads it.
#pragma once
#include "engine/assets/Assets.h"

namespace sixfold {

struct AudioClip : Asset {
  float length = 0;  // seconds
  std::string path;
};

}  // namespace sixfold
