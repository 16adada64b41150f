// A sprite in the world: fighters, effects, backdrops.
#pragma once
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace sixfold {

class SpriteRenderer : public Component {
 public:
  SpriteRenderer() : Component(Role::Sprite) {}
  const Sprite* GetSprite() const;
  void SetSprite(const Sprite* sprite) { sprite_ = SpriteRef(sprite); }
  Color GetColor() const { return color; }
  void SetColor(Color value) { color = value; }
  Rect LocalBounds() const;  // the node stands at the sprite's pivot
  Rect Bounds() const;       // in the world
  void Draw(Painter& painter, const DrawnAt& at) const;
  void Describe(Fields& fields) override;

  Color color;
  bool flipX = false, flatWhite = false;
  SortingLayer layer = SortingLayer::Default;
  int order = 0;
  Motion motion;  // used by the renderer

 private:
  mutable SpriteRef sprite_;
};

}  // namespace sixfold
