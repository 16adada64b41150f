// Registers its node's image as the venue backdrop for as long as it exists.
#pragma once
#include "engine/ui/Graphic.h"

namespace sixfold {

class VenueBackgroundHost : public Component {
 public:
  void Describe(Fields& fields) override { fields("image", image, "?."); }

 protected:
  void Awake() override;
  void OnDestroy() override;

 private:
  Ref<Image> image;
};

}  // namespace sixfold
