// Draws a frame. The calls between Begin and End only record commands; End paints them in horizontal bands on several
// threads. Each call takes a transform from the caller's units to canvas units. Textures must live until End.
#pragma once
#include <cstdint>
#include <memory>
#include <span>

#include "engine/core/Geometry.h"
#include "engine/draw/Bitmap.h"

namespace sixfold {

class GraphicsDevice;
class Texture;
class TextLayout;

// Widths at the edges of a picture that keep their size when it is stretched, in units.
struct Border {
  float left = 0, bottom = 0, right = 0, top = 0;
  constexpr bool operator==(const Border&) const = default;
  constexpr bool None() const { return left <= 0 && bottom <= 0 && right <= 0 && top <= 0; }
};

enum class FillFrom : uint8_t { Left, Right, Bottom, Top, Radial };  // radial: clockwise, from the top

// How a picture is drawn.
struct Paint {
  Color color = kWhite;  // multiplies the picture
  bool flat = false;     // the picture's shape, all in `color`
  // Moving pictures are drawn at subpixel positions. Still ones are snapped to whole pixels, which is sharper.
  bool moving = false;
  FillFrom fillFrom = FillFrom::Left;
  float fillAmount = 1;
};

struct MeshVertex {
  Vec2 position;
  Color color = kWhite;
  Vec2 texture;     // (0, 0) lower left, (1, 1) upper right
  float depth = 1;  // distance from the eye, for pictures in perspective
};

class Painter {
 public:
  explicit Painter(int threads = 0);  // 0: choose by the number of cores
  ~Painter();
  Painter(const Painter&) = delete;
  Painter& operator=(const Painter&) = delete;

  void Begin(Bitmap& target, const Transform2D& canvasToPixels);
  void Begin(GraphicsDevice& target, const Transform2D& canvasToPixels);  // the graphics chip paints instead
  // With `targetShowsLastFrame`, a frame that equals the last one is not painted again, and the result is false.
  bool End(bool targetShowsLastFrame = false);

  void Clear(Color color);  // the whole target
  void FillRect(const Transform2D& transform, Rect rect, Color color, bool moving = false);
  void DrawTexture(const Texture& texture, const Transform2D& transform, Rect rect, const Paint& paint = {});
  // `part` of the picture, (0, 0, 1, 1) being the whole.
  void DrawPart(const Texture& texture, Rect part, const Transform2D& transform, Rect rect, const Paint& paint = {});
  void DrawSliced(const Texture& texture, Border border, const Transform2D& transform, Rect rect,
                  const Paint& paint = {});
  // Three indices a triangle. Edges that two triangles share leave no seam.
  void DrawMesh(const Transform2D& transform, std::span<const MeshVertex> vertices, std::span<const uint16_t> indices,
                const Texture* texture = nullptr);
  // The layout's box has its lower left corner at the transform's origin.
  void DrawText(const TextLayout& layout, const Transform2D& transform, Color tint = kWhite, bool moving = false);

  // Clips the following calls to the rectangle, or masks them by the picture's alpha, until the matching Pop. Clips and
  // masks nest.
  void PushClip(const Transform2D& transform, Rect rect);
  void PopClip();
  void PushMask(const Texture& texture, const Transform2D& transform, Rect rect, Border border = {});
  void PopMask();

 private:
  struct Body;
  std::unique_ptr<Body> body_;
};

}  // namespace sixfold
