// A sprite in the world: fighters, effects, backdrops.
#pragma once
#include "engine/assets/Sprite.h"
#include "engine/core/Node.h"
#include "engine/ui/Canvas.h"

namespace sixfold {

class SpriteRenderer : public Component {
 public:
  const Sprite* GetSprite() const { return given_ ? given_ : sprite_.Get(); }
  void SetSprite(const Sprite* sprite) { given_ = sprite, sprite_ = {}; }
  Color GetColor() const { return color; }
  void SetColor(Color value) { color = value; }
  Rect Bounds() const;  // in the world
  void Draw(Painter& painter, const Transform2D& toCanvas);
  void Describe(Fields& fields) override;

  Color color;
  bool flipX = false, flatWhite = false;
  SortingLayer layer = SortingLayer::Default;
  int order = 0;

 private:
  AssetRef<Sprite> sprite_;
  const Sprite* given_ = nullptr;
};

}  // namespace sixfold
