// Shows an image's shape in one flat colour, as a glow of what has no picture of its own for that.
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
