#include "engine/ui/SpriteRenderer.h"

namespace sixfold {

const Sprite* SpriteRenderer::GetSprite() const { return LoadOnce(sprite_); }

Rect SpriteRenderer::LocalBounds() const {
  const Sprite* sprite = GetSprite();
  if (!sprite) return {};
  const Vec2 size = sprite->size / kUnitsPerWorldUnit;
  return {-size.x * (flipX ? 1 - sprite->pivot.x : sprite->pivot.x), -size.y * sprite->pivot.y, size.x, size.y};
}

Rect SpriteRenderer::Bounds() const { return GetNode().WorldTransform().Bounds(LocalBounds()); }

void SpriteRenderer::Draw(Painter& painter, const DrawnAt& at) const {
  const Paint paint{.color = color.WithAlpha(color.a * at.alpha), .flat = flatWhite, .moving = at.moving};
  if (!flipX) return painter.DrawTexture(*GetSprite()->texture, at.toCanvas, at.rect, paint);
  const Rect mirrored{-at.rect.Right(), at.rect.y, at.rect.width, at.rect.height};
  painter.DrawTexture(*GetSprite()->texture, at.toCanvas * Transform2D::Scale({-1, 1}), mirrored, paint);
}

void SpriteRenderer::Describe(Fields& fields) {
  fields("sprite", sprite_)("color", color)("flipX", flipX)("flatWhite", flatWhite)("layer", layer)("order", order);
}

}  // namespace sixfold
