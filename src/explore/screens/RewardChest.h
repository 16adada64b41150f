#pragma once
#include <vector>

#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace sixfold {

// A chest that approaches, shakes and opens, and its first reward flies out. It covers the screen until it is faded
// out. A tap skips to the end.
class RewardChest : public Component {
 public:
  Task<> Play(Vec2 fromWorld, const Sprite* rewardIcon);  // no icon: nothing flies out
  void FadeOut(float duration);                           // then destroys it
  void Describe(Fields& fields) override;

 private:
  void OpenLid();

  Ref<Image> overlay;
  Ref<CanvasGroup> group;
  Ref<Node> chestRoot;
  Ref<Image> glow, chest, lootIcon, flash;
  std::vector<Ref<Image>> sparkles;
  SpriteRef chestOpenSprite = "Assets/Sprites/Explore/Chest_Open.png";
  Tween opening;
};

}  // namespace sixfold
