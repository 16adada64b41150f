// The mean brightness of a picture, from 0 to 255. Watched over several frames, it shows a flash.
#pragma once
#include "engine/draw/Bitmap.h"

inline double Brightness(const sixfold::Bitmap& picture) {
  double sum = 0;
  for (int y = 0; y < picture.Height(); ++y)
    for (int x = 0; x < picture.Width(); ++x) sum += picture.Row(y)[x] >> 8 & 255;  // of green, which counts most
  return sum / (picture.Width() * picture.Height());
}
