// A video, an MP4 file.
#pragma once
#include "engine/assets/Assets.h"

namespace sixfold {

struct VideoClip : Asset {
  int width = 0, height = 0;  // pixels
  float length = 0;           // seconds
  std::string path;
};

}  // namespace sixfold
