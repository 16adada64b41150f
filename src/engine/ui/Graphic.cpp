/*
 * Draws images, raw textures and custom meshes, and tells which points an image covers. Each Draw
 * takes its place, rectangle and alpha from DrawnAt and hands the painter a texture, a plain
 * rectangle or a mesh. An image first works out its border and rectangle from the sprite, and
 * Covers uses the same rectangle, so touches are tested where it is drawn. A custom graphic keeps
 * its mesh until its rectangle or colour changes or it is marked dirty.
 */
#include "engine/ui/Graphic.h"

namespace sixfold {

constexpr std::string_view EnumText(FillFrom) { return "Left, Right, Bottom, Top, Radial"; }

// Tells lasting motion from a single jump. The first change after a rest only restarts the count;
// a second one within the next six frames makes it moving, and six unchanged frames in a row end
// that. A gap in the frame numbers starts from rest.
bool Motion::Follow(const Transform2D& toCanvas, const Rect& rect, uint32_t frame) {
  constexpr int kPause = 6;  // frames: slow motions do not show in each one
  const bool shownBefore = frame == lastFrame_ + 1;
  lastFrame_ = frame;
  if (!shownBefore || toCanvas != last_ || rect != lastRect_) {
    moving_ = shownBefore && resting_ < kPause;
    resting_ = shownBefore ? 0 : kPause;
    last_ = toCanvas, lastRect_ = rect;
  } else if (resting_ < kPause && ++resting_ == kPause) {
    moving_ = false;
  }
  return moving_;
}

void Graphic::Describe(Fields& fields) { fields("color", color_)("tapTarget", tapTarget_); }

// --- Image

const Sprite* Image::GetSprite() const { return LoadOnce(sprite_); }

void Image::SetSprite(const Sprite* sprite) {
  if (sprite == GetSprite()) return;
  sprite_ = SpriteRef(sprite);
  // The preferred size comes from the sprite, so the layout has to be worked out again.
  GetNode().MarkLayout();
}

void Image::SetSprite(const std::string& address) { SetSprite(SpriteRef(address).Get()); }

void Image::SetNativeSize() {
  if (const Sprite* sprite = GetSprite()) GetNode().SetSize(sprite->size);
}

float Image::PreferredWidth() const {
  const Sprite* sprite = GetSprite();
  return sprite ? sprite->size.x : 0;
}
float Image::PreferredHeight() const {
  const Sprite* sprite = GetSprite();
  return sprite ? sprite->size.y : 0;
}

Border Image::DrawnBorder() const {
  const Sprite* sprite = GetSprite();
  return sprite && type_ == ImageType::Sliced ? sprite->border : Border();
}

Rect Image::DrawnRect(const Rect& rect) const {
  const Sprite* sprite = GetSprite();
  if (!keepAspect_ || !sprite || sprite->size.x <= 0 || sprite->size.y <= 0 || !DrawnBorder().None()) return rect;
  const float wide = rect.width / sprite->size.x, high = rect.height / sprite->size.y;
  // Only the side with room to spare is cut: a 50 by 50 sprite in 200 by 100 gives wide 4 and high
  // 2, so x is 0.5 and 100 by 100 remain.
  const float x = wide > high ? high / wide : 1, y = high > wide ? wide / high : 1;
  return {rect.x * x, rect.y * y, rect.width * x, rect.height * y};  // the pivot stays
}

// What a plain rectangle is filled with in part.
static std::shared_ptr<Texture> MakeWhite() {
  Bitmap pixel(1, 1);
  *pixel.Row(0) = ToPixel(kWhite);
  return Texture::FromBitmap(std::move(pixel));
}

void Image::Draw(Painter& painter, const DrawnAt& at) {
  const Sprite* sprite = GetSprite();
  const Paint paint{color_ * tint_ * kWhite.WithAlpha(at.alpha), flatWhite_, at.moving, fillFrom_, fillAmount_};
  if (fillAmount_ <= 0) return;
  if (!sprite && fillAmount_ >= 1) return painter.FillRect(at.toCanvas, at.rect, paint.color, at.moving);
  if (!sprite) {
    // Made on first use and never deleted, so no destructor runs for it at exit.
    static const std::shared_ptr<Texture>& white = *new std::shared_ptr<Texture>(MakeWhite());
    return painter.DrawTexture(*white, at.toCanvas, at.rect, paint);
  }
  const Border border = DrawnBorder();
  if (border.None())
    painter.DrawTexture(*sprite->texture, at.toCanvas, DrawnRect(at.rect), paint);
  else
    painter.DrawSliced(*sprite->texture, border, at.toCanvas, at.rect, paint);
}

bool Image::Covers(Vec2 local) const {
  constexpr float kLeastAlpha = 0.1f;
  const Sprite* sprite = GetSprite();
  const Rect rect = DrawnRect(GetNode().LocalRect());
  return rect.Contains(local) &&
         (!sprite ||
          sprite->texture->AlphaAt({(local.x - rect.x) / rect.width, (local.y - rect.y) / rect.height}) > kLeastAlpha);
}

bool Image::TakesPointer(Vec2 local) const { return !shapeOnly_ || Covers(local); }

void Image::Describe(Fields& fields) {
  Graphic::Describe(fields);
  fields("sprite", sprite_)("type", type_)("keepAspect", keepAspect_)("fill", fillAmount_)("fillFrom", fillFrom_);
  fields("flatWhite", flatWhite_)("shapeOnly", shapeOnly_);
}

// --- Raw image

void RawImage::Draw(Painter& painter, const DrawnAt& at) {
  if (!texture_) return;
  const Paint paint{.color = color_ * tint_ * kWhite.WithAlpha(at.alpha), .moving = at.moving};
  painter.DrawPart(*texture_, part_, at.toCanvas, at.rect, paint);
}

// --- Custom graphic

void CustomGraphic::AddQuad(Vec2 a, Vec2 b, Vec2 c, Vec2 d, Color color) {
  const size_t first = vertices_.size();
  for (const Vec2 corner : {a, b, c, d}) vertices_.push_back({corner, color});
  // Two triangles that share the edge from a to c, so the corners must follow each other round the
  // quad. After four vertices the indices are 4, 5, 6 and 4, 6, 7.
  for (const int i : {0, 1, 2, 0, 2, 3}) indices_.push_back(uint16_t(first + size_t(i)));
}

void CustomGraphic::AddTriangle(const MeshVertex& a, const MeshVertex& b, const MeshVertex& c) {
  for (const MeshVertex& vertex : {a, b, c}) {
    indices_.push_back(uint16_t(vertices_.size()));
    vertices_.push_back(vertex);
  }
}

Rect CustomGraphic::Extent(const Rect& rect) {
  if (!dirty_ && rect == builtFor_ && color_ == builtIn_) return extent_;
  // dirty_ is cleared before BuildMesh, so a change marked while building causes another build
  // next time. fadedBy_ is 1 because faded_ starts as an unfaded copy.
  dirty_ = false, builtFor_ = rect, builtIn_ = color_, fadedBy_ = 1;
  vertices_.clear(), indices_.clear();
  BuildMesh(rect);
  faded_ = vertices_;
  if (vertices_.empty()) return extent_ = {};
  Vec2 min = vertices_[0].position, max = min;
  for (const MeshVertex& vertex : vertices_) {
    min = {std::min(min.x, vertex.position.x), std::min(min.y, vertex.position.y)};
    max = {std::max(max.x, vertex.position.x), std::max(max.y, vertex.position.y)};
  }
  return extent_ = {min.x, min.y, max.x - min.x, max.y - min.y};
}

void CustomGraphic::Draw(Painter& painter, const DrawnAt& at) {
  // Called to bring the mesh up to date; its result isn't needed here.
  Extent(at.rect);
  if (indices_.empty()) return;
  if (fadedBy_ != at.alpha) {
    fadedBy_ = at.alpha;
    // Fades from vertices_, not from the last result: alpha 0.5 and then 0.8 gives 0.8, not 0.4.
    for (size_t i = 0; i < vertices_.size(); ++i) faded_[i].color.a = vertices_[i].color.a * at.alpha;
  }
  painter.DrawMesh(at.toCanvas, faded_, indices_);
}

// --- Mask

const Image* Mask::Shape() const {
  // While disabled or without a sprite, the image gives no shape.
  const Image* image = byShape_ ? Get<Image>() : nullptr;
  return image && image->Enabled() && image->GetSprite() ? image : nullptr;
}

void Mask::Describe(Fields& fields) { fields("byShape", byShape_)("showGraphic", showGraphic_); }

}  // namespace sixfold
