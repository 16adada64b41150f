// One reel of the slot. Its strip holds three icons, which pass their sprites downward as it scrolls.
#pragma once
#include <vector>

#include "engine/ui/Graphic.h"

namespace sixfold {

class Lucky666Reel : public Component {
 public:
  void SetSymbols(std::vector<const Sprite*> sprites);  // and shows random ones
  void Scroll(float distance);
  // Stops with that symbol on the pay line. With a bounce the highlight follows; with 0 seconds it just stands there.
  void Land(int symbolIndex, float bounceSeconds);
  void PunchPayLine(float strength, float delay);
  void Describe(Fields& fields) override;

 private:
  const Sprite* RandomSprite() const;
  void PlayLandHighlight();

  Ref<Node> strip;
  Ref<Image> imgTop, imgMiddle, imgBottom, imgLandHighlight;
  std::vector<const Sprite*> symbolSprites;  // in the order of the configuration
};

}  // namespace sixfold
