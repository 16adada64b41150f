/*
 * Places a sprite so that its pivot falls on the node, measures it in world units and draws it in
 * canvas units.
 */
#include "engine/ui/SpriteRenderer.h"

namespace sixfold {

const Sprite* SpriteRenderer::GetSprite() const { return LoadOnce(sprite_); }

Rect SpriteRenderer::LocalBounds() const {
  const Sprite* sprite = GetSprite();
  if (!sprite) return {};
  const Vec2 size = sprite->size / kUnitsPerWorldUnit;
  // Mirroring moves the pivot to the other side: a sprite 2 wide with pivot.x 0.25 spans -0.5 to
  // 1.5, flipped -1.5 to 0.5.
  return {-size.x * (flipX ? 1 - sprite->pivot.x : sprite->pivot.x), -size.y * sprite->pivot.y, size.x, size.y};
}

Rect SpriteRenderer::Bounds() const { return GetNode().WorldTransform().Bounds(LocalBounds()); }

// In canvas units, like images: what moves is drawn from a print whose fineness goes by the scale.
void SpriteRenderer::Draw(Painter& painter, const DrawnAt& at) const {
  const Paint paint{.color = color.WithAlpha(color.a * at.alpha), .flat = flatWhite, .moving = at.moving};
  constexpr float kUnit = 1 / kUnitsPerWorldUnit;
  Rect rect{at.rect.x / kUnit, at.rect.y / kUnit, at.rect.width / kUnit, at.rect.height / kUnit};
  // The negative scale below mirrors x about the node, so the rectangle is mirrored first: -1.5 to
  // 0.5 becomes -0.5 to 1.5 here, and the scale brings it back.
  if (flipX) rect.x = -rect.Right();
  painter.DrawTexture(*GetSprite()->texture, at.toCanvas * Transform2D::Scale({flipX ? -kUnit : kUnit, kUnit}), rect,
                      paint);
}

void SpriteRenderer::Describe(Fields& fields) {
  fields("sprite", sprite_)("color", color)("flipX", flipX)("flatWhite", flatWhite)("layer", layer)("order", order);
}

}  // namespace sixfold
