// The draw commands of a frame, between recording and painting. For the drawing code only.
#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/draw/Print.h"

namespace sixfold::raster {

// The destination of pixels: the target, or with stride 0 a single line that stands in for every row.
struct Canvas {
  uint32_t* pixels = nullptr;
  ptrdiff_t stride = 0;
  uint32_t* Row(int y) const { return pixels + y * stride; }
};

// One glyph or one plain bar, placed from the text's origin, y down.
struct TextMark {
  const uint8_t* coverage = nullptr;  // null: fully covered
  int16_t x = 0, y = 0;
  uint16_t width = 0, height = 0;
  bool outline = false;
  bool ownColor = false;  // else the text's
  Color color;
  bool operator==(const TextMark&) const = default;
};

struct TextColors {
  Color text, outline, tint;  // the tint multiplies all; an outline fades with its text
  uint32_t Of(const TextMark& mark) const;
  bool operator==(const TextColors&) const = default;
};

// A polygon. A pixel is inside where a x + b y + c is positive for all `planes`, or for any of them if `joined`.
struct Shape {
  struct Plane {
    float a, b, c;
    bool operator==(const Plane&) const = default;
  };
  Plane planes[4] = {};
  int count = 0;
  bool joined = false;
  bool operator==(const Shape&) const = default;
};

struct Triangle {
  struct Edge {
    float a, b, c;
    bool soft, flipped;  // soft edges are the mesh's outline; others border another triangle
    bool operator==(const Edge&) const = default;
  };
  PixelRect box;
  Edge edges[3];
  Vec2 origin;
  // A value at the origin, with its gradient in x and y. Colours are premultiplied, 0 to 255.
  struct Slope {
    float start, x, y;
    float At(float dx, float dy) const { return start + x * dx + y * dy; }
    bool operator==(const Slope&) const = default;
  };
  Slope color[4];
  Slope u{}, v{}, w{};  // of the texture, divided by depth
  bool operator==(const Triangle&) const = default;
};

enum class Look : uint8_t { Plain, Tinted, Flat };  // a picture unchanged, multiplied by a colour, or as a silhouette

struct Command {
  enum Kind : uint8_t {
    Clear,    // overwrites the box with the colour
    Fill,     // blends the colour over the box
    Copy,     // a print on whole pixels
    Shifted,  // a print between pixels
    Sampled,  // a print scaled or turned
    Edged,    // a shape in one colour
    Mesh,
    Text,
    Video,  // for the graphics chip only
    BeginMask,
    EndMask
  };
  Kind kind = Fill;
  Look look = Look::Plain;
  uint32_t color = 0;
  PixelRect box;  // nothing outside is touched
  const Print* print = nullptr;
  int x = 0, y = 0;              // of the print or text, in pixels
  uint8_t partX = 0, partY = 0;  // and 16ths of a pixel
  int first = 0, count = 0;      // a range of placements, shapes, triangles, texts or masks
  bool operator==(const Command&) const = default;
};

struct TextInk {
  size_t first = 0, count = 0;  // of its marks
  TextColors colors;
  bool operator==(const TextInk&) const = default;
};

struct VideoQuad {
  const VideoPicture* picture = nullptr;
  uint64_t textureId = 0;
  uint32_t version = 0;
  Rect part, rect;  // of the picture, and where it goes in the space that `toPixels` maps
  Transform2D toPixels;
  Color color;
  bool operator==(const VideoQuad&) const = default;
};

struct Commands {
  std::vector<Command> list;
  std::vector<Transform2D> placements;  // from target pixels to a print's
  std::vector<Shape> shapes;
  std::vector<Triangle> triangles;
  std::vector<VideoQuad> videos;
  std::vector<TextInk> texts;
  std::vector<TextMark> marks;
  std::vector<std::shared_ptr<const Print>> textPictures;  // keeps them alive until the next frame
  std::vector<Command> masks;                              // what draws the shape of a mask

  void Clear() {
    list.clear(), placements.clear(), shapes.clear(), triangles.clear(), masks.clear();
    videos.clear(), texts.clear(), marks.clear(), textPictures.clear();
  }
  bool operator==(const Commands&) const = default;
};

// The working memory of one band, kept from frame to frame. It belongs to the band, not to the thread: bands go to
// threads unpredictably, and a thread that got its first band late would allocate in an otherwise steady frame.
struct BandScratch {
  std::vector<int> visible;  // indices of commands, last first
  std::vector<PixelRect> solid;
  std::vector<size_t> masks;
  std::vector<uint32_t> line, shape, saved;
};

// Paints what the commands put into the rows `top` to `bottom` of a target that is `width` wide.
void PaintBand(const Commands& commands, const Canvas& target, int width, int top, int bottom, BandScratch& scratch);

void PaintMarks(const Canvas& target, const PixelRect& box, int x, int y, std::span<const TextMark> marks,
                const TextColors& colors);

}  // namespace sixfold::raster
