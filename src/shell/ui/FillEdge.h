// An image of light behind a filled one: where the fill ends, a line of its shape shows.
#pragma once
#include "engine/ui/Graphic.h"

namespace sixfold {

class FillEdge : public Component {
 public:
  void Describe(Fields& fields) override;

 protected:
  void LateUpdate() override;

 private:
  Ref<Image> image, filled;
  float width = 10;  // of the line, in units
};

}  // namespace sixfold
