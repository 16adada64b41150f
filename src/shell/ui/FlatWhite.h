// Shows an image as a silhouette in one colour, for characters that have no glow picture.
#pragma once
#include "engine/ui/Graphic.h"

namespace sixfold {

class FlatWhite {
 public:
  static void Apply(Image* img) {
    if (img) img->SetFlatWhite(true);
  }
  static void Clear(Image* img) {
    if (img) img->SetFlatWhite(false);
  }
};

}  // namespace sixfold
