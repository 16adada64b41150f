// A sound or a piece of music in an Ogg Vorbis file. It is decoded when it is played.
#pragma once
#include "engine/assets/Assets.h"

namespace sixfold {

struct AudioClip : Asset {
  float length = 0;  // seconds
  std::string path;
};

}  // namespace sixfold
