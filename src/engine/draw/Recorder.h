// Records a frame's commands for the painter. For the drawing code only.
#pragma once
#include <vector>

#include "engine/draw/Commands.h"
#include "engine/draw/Painter.h"
#include "engine/draw/PictureStore.h"
#include "engine/draw/TextBody.h"
#include "engine/draw/Workers.h"

namespace sixfold::raster {

// Where something lies on the target, in pixels, y down.
struct Box {
  float left, top, right, bottom;
};
Box PixelBounds(const Transform2D& toPixels, Rect rect);
PixelRect Snapped(const Box& box);  // to whole pixels; a non-empty box stays non-empty
PixelRect Around(const Box& box);   // all pixels that it may touch
int Round(float value);
bool Upright(const Transform2D& toPixels, Rect rect);  // true if any rotation is too small to see
float NearestStep(float factor);                       // animated scales use prints in power-of-two steps
Shape::Plane Through(Vec2 point, Vec2 along, bool left);

// An edge of a triangle, the same for both triangles beside it.
struct MeshEdge {
  Vec2 from, to;
  MeshEdge(Vec2 a, Vec2 b) : from(Before(a, b) ? a : b), to(Before(a, b) ? b : a) {}
  static bool Before(Vec2 a, Vec2 b) { return a.x != b.x ? a.x < b.x : a.y < b.y; }
  bool operator<(const MeshEdge& o) const { return from == o.from ? Before(to, o.to) : Before(from, o.from); }
};

struct Recorder {
  Recorder(int threads, int loaderThreads) : workers(threads), loaders(loaderThreads) {}

  struct Clip {
    PixelRect box;
    int mask = -1;  // where its BeginMask stands among the commands
  };

  Workers workers;  // for the work of every frame
  Workers loaders;  // for new pictures
  Commands commands;
  std::vector<Clip> clips;
  std::vector<Vec2> meshPoints;
  std::vector<MeshEdge> meshEdges;
  bool takesVideos = false;  // as they are; otherwise each picture of a video becomes a print
  Transform2D toPixels;
  float scale = 1;  // pixels for each canvas unit

  PixelRect Visible(const PixelRect& box) const { return box.Cut(clips.back().box); }
  Command& Add(Command::Kind kind, const PixelRect& box);

  // --- Pictures. A print is drawn on whole pixels, between pixels, or scaled and turned.
  void Picture(Texture::Body& texture, Rect part, Border border, const Transform2D& transform, Rect rect,
               const Paint& paint);
  void Copied(const Print& print, const PixelRect& at, const Paint& paint);
  void Shifted(const Print& print, const Box& bounds, const Paint& paint);
  void Sampled(const Print& print, const Transform2D& toPixels, Rect rect, const Paint& paint);
  const Print& TextPicture(TextLayout::Body& text);
  void Text(TextLayout::Body& text, const Transform2D& transform, Color tint, bool moving);

  // --- Plain shapes
  void Filled(const Transform2D& transform, Rect rect, Color color, bool moving);
  void Edged(const PixelRect& box, const Shape& shape, Color color);
  void Sector(const Transform2D& toPixels, Rect rect, float amount);

  // --- Clips and masks
  void BeginClip(const Transform2D& transform, Rect rect);
  template <class F>
  void BeginMask(F&& draw);  // `draw` gives the one command whose alpha is the mask
  void BeginFill(const Transform2D& transform, Rect rect, const Paint& paint);
  void EndClip();

  // --- Meshes
  void Mesh(const Transform2D& transform, std::span<const MeshVertex> vertices, std::span<const uint16_t> indices,
            Texture::Body* texture);
  bool PlainRect(std::span<const MeshVertex> vertices, std::span<const uint16_t> six);
  const Print* MeshPrint(Texture::Body& texture, std::span<const MeshVertex> vertices,
                         std::span<const uint16_t> indices);
  bool Measure(Triangle& triangle, std::span<const MeshVertex> vertices, std::span<const uint16_t> three,
               const Print* print);
};

template <class F>
void Recorder::BeginMask(F&& draw) {
  const size_t before = commands.list.size();
  draw();
  if (commands.list.size() == before) {  // the mask is invisible, and so is its content
    clips.push_back({});
    return;
  }
  const Command shape = commands.list.back();
  commands.list.pop_back();
  Add(Command::BeginMask, shape.box).first = int(commands.masks.size());
  commands.masks.push_back(shape);
  clips.push_back({shape.box, int(commands.list.size()) - 1});
}

}  // namespace sixfold::raster
