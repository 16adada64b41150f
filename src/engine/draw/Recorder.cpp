/*
 * Turns rectangles, sectors and clips into a list of commands in target pixels. Upright rectangles
 * that don't move are snapped to whole pixels; others become shapes bounded by planes, kept in a
 * list of their own to which a command refers by index. BeginClip and BeginFill narrow what is
 * drawn until the matching EndClip, with a plain rectangle where possible and a mask otherwise.
 */
#include "engine/draw/Recorder.h"

#include <algorithm>
#include <cmath>

namespace sixfold::raster {
namespace {

// Rounding each edge by itself lets neighbors that share an edge meet without gap or overlap. What
// would vanish keeps one pixel: 3.6 to 4.2 rounds to 4 on both sides and becomes 3 to 4.
void Snap(float low, float high, int& first, int& end) {
  first = Round(low), end = Round(high);
  if (first == end && high > low) first = int(std::floor((low + high) / 2)), end = first + 1;
}

}  // namespace

// --- Places
// What is no number lies far outside of every target.
int Round(float value) { return value > -1e6f ? int(std::lround(std::min(value, 1e6f))) : -1000000; }

Box PixelBounds(const Transform2D& toPixels, Rect rect) {
  const Vec2 corners[4] = {toPixels.Apply(rect.Min()), toPixels.Apply({rect.Right(), rect.y}),
                           toPixels.Apply(rect.Max()), toPixels.Apply({rect.x, rect.Top()})};
  const auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
  const auto [top, bottom] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
  return {left, top, right, bottom};
}

PixelRect Snapped(const Box& box) {
  PixelRect rect;
  Snap(box.left, box.right, rect.left, rect.right);
  Snap(box.top, box.bottom, rect.top, rect.bottom);
  return rect;
}

PixelRect Around(const Box& box) {
  return {Round(std::floor(box.left)) - 1, Round(std::floor(box.top)) - 1, Round(std::ceil(box.right)) + 1,
          Round(std::ceil(box.bottom)) + 1};
}

// Measures how far the edges slant over their whole length, in pixels, so a long rectangle may be
// turned less than a short one.
bool Upright(const Transform2D& toPixels, Rect rect) {
  return std::fabs(toPixels.b * rect.width) < 0.05f && std::fabs(toPixels.c * rect.height) < 0.05f;
}

// The nearest power of two by ratio: 3 becomes 4. The clamp keeps zero away from the logarithm.
float NearestStep(float factor) { return std::exp2(std::round(std::log2(std::clamp(factor, 0.01f, 16.0f)))); }

// A plane gives the signed distance from the line, a * x + b * y + c, in pixels because the normal
// has length one. `left` picks the positive side. The minimum length avoids a division by zero.
Shape::Plane Through(Vec2 point, Vec2 along, bool left) {
  const float length = std::max(along.Length(), 1e-6f), side = left ? 1.0f : -1.0f;
  const float a = along.y / length * side, b = -along.x / length * side;
  return {a, b, -(a * point.x + b * point.y)};
}

// --- Notes
Command& Recorder::Add(Command::Kind kind, const PixelRect& box) {
  Command& command = commands.list.emplace_back();
  command.kind = kind;
  command.box = box;
  return command;
}

void Recorder::Filled(const Transform2D& transform, Rect rect, Color color, bool moving) {
  if (color.a <= 0 || rect.width <= 0 || rect.height <= 0) return;
  const Transform2D m = toPixels * transform;
  const Box bounds = PixelBounds(m, rect);
  // Snapping would make a moving rectangle advance in jumps of whole pixels.
  if (!moving && Upright(m, rect)) {
    const PixelRect box = Visible(Snapped(bounds));
    if (!box.Empty()) Add(Command::Fill, box).color = ToPixel(color);
    return;
  }
  const Vec2 corners[4] = {m.Apply(rect.Min()), m.Apply({rect.Right(), rect.y}), m.Apply(rect.Max()),
                           m.Apply({rect.x, rect.Top()})};
  Shape shape{.count = 4};
  // A mirroring transform reverses the order of the corners, and with it the side on which the
  // inside lies.
  const bool left = m.Determinant() < 0;
  for (int i = 0; i < 4; ++i) shape.planes[i] = Through(corners[i], corners[(i + 1) % 4] - corners[i], left);
  Edged(Around(bounds), shape, color);
}

void Recorder::Edged(const PixelRect& box, const Shape& shape, Color color) {
  const PixelRect visible = Visible(box);
  if (visible.Empty()) return;
  Command& command = Add(Command::Edged, visible);
  command.color = ToPixel(color);
  command.first = int(commands.shapes.size());
  commands.shapes.push_back(shape);
}

// The part of a turn, clockwise from the top, around the rectangle's middle.
void Recorder::Sector(const Transform2D& m, Rect rect, float amount) {
  const float angle = amount * 6.283185307f;
  const bool left = m.Determinant() < 0;
  const Vec2 center = m.Apply(rect.Center());
  // Up to half a turn, the sector is where both planes overlap; beyond that, it is all that either
  // one covers.
  Shape shape{.count = 2, .joined = amount > 0.5f};
  shape.planes[0] = Through(center, m.ApplyVector({0, 1}), !left);
  shape.planes[1] = Through(center, m.ApplyVector({std::sin(angle), std::cos(angle)}), left);
  Edged(Around(PixelBounds(m, rect)), shape, kWhite);
}

void Recorder::BeginClip(const Transform2D& transform, Rect rect) {
  const Transform2D m = toPixels * transform;
  if (Upright(m, rect))
    clips.push_back({Visible(Snapped(PixelBounds(m, rect)))});
  else
    BeginMask([&] { Filled(transform, rect, kWhite, true); });
}

void Recorder::BeginFill(const Transform2D& transform, Rect rect, const Paint& paint) {
  const float amount = paint.fillAmount;
  Rect part = rect;
  switch (paint.fillFrom) {
    case FillFrom::Left:
      part.width *= amount;
      break;
    case FillFrom::Right:
      // With a width of 200 and an amount of 0.25, the part starts 150 further right and is 50
      // wide.
      part.x += rect.width * (1 - amount), part.width *= amount;
      break;
    case FillFrom::Bottom:
      part.height *= amount;
      break;
    case FillFrom::Top:
      part.y += rect.height * (1 - amount), part.height *= amount;
      break;
    case FillFrom::Radial:
      return BeginMask([&] { Sector(toPixels * transform, rect, amount); });
  }
  BeginClip(transform, part);
}

void Recorder::EndClip() {
  // The first clip always stays, so one EndClip too many does nothing.
  if (clips.size() <= 1) return;
  const Clip clip = clips.back();
  clips.pop_back();
  if (clip.mask < 0) return;
  const Command begin = commands.list[size_t(clip.mask)];
  // The mask's own command is still the last, so it is dropped instead of being closed.
  if (int(commands.list.size()) == clip.mask + 1)
    commands.list.pop_back();  // nothing inside
  else
    Add(Command::EndMask, begin.box).first = begin.first;
}

}  // namespace sixfold::raster
