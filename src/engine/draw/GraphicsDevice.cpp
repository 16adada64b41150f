/*
 * Paints the commands of a frame on the graphics chip through an SDL renderer. Paint draws the
 * list on layer 0, a texture as large as the window, and Present copies that to the window;
 * BlackenOutside and Read work on the same layer. Body turns commands into triangles, collects
 * them and sends them with one texture and one blend mode, so what is collected must be sent
 * before either changes. A mask raises maskDepth and draws on a layer of its own until EndMask
 * lays it on the one below. Errors set a flag that Present evaluates.
 */
#include "engine/draw/GraphicsDevice.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/draw/DeviceTextures.h"

namespace sixfold {

using namespace raster;

namespace {

constexpr int kLeastTextureSide = 4098;  // the largest print, with its rim
constexpr int kFailedFramesUntilBroken = 3;
constexpr int kPerspectiveCell = 16;  // the chip interpolates without depth: pictures in perspective are cut this small

SDL_BlendMode KeepWhereCovered() {
  // Adds nothing of the source and multiplies what is there by the source's alpha.
  return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                    SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}

SDL_Color ColorOf(uint32_t pixel, float share = 1) {
  // The share scales alpha along with the colours, as premultiplied pixels need: half of
  // 0xFF204060 has alpha 128, red 16, green 32 and blue 48.
  const auto channel = [&](int shift) { return uint8_t(float(pixel >> shift & 255) * share + 0.5f); };
  return {channel(16), channel(8), channel(0), channel(24)};
}

Rect RectOf(const PixelRect& box) { return {float(box.left), float(box.top), float(box.Width()), float(box.Height())}; }

// --- Soft edges. The chip has none, so a shape is cut along both sides of each edge into convex pieces, across which
// the coverage is close to linear.

struct Polygon {
  // Corners in order around a convex shape. A cut adds at most one corner, so a box that four
  // planes cut twice each has at most 12.
  std::array<Vec2, 16> points;
  size_t count = 0;
};

Polygon PolygonOf(const PixelRect& box) {
  const Rect r = RectOf(box);
  return {{r.Min(), Vec2{r.Right(), r.y}, r.Max(), Vec2{r.x, r.Top()}}, 4};
}

float Distance(const Shape::Plane& plane, Vec2 point) { return plane.a * point.x + plane.b * point.y + plane.c; }
// With a normal of length 1 the coverage rises from 0 to 1 over one pixel, from distance -0.5 to
// 0.5, and is half on the edge itself.
float Coverage(const Shape::Plane& plane, Vec2 point) { return std::clamp(Distance(plane, point) + 0.5f, 0.f, 1.f); }

// The part whose distance from the plane is at least `limit` (side 1) or at most that (side -1).
Polygon Cut(const Polygon& whole, const Shape::Plane& plane, float limit, float side) {
  Polygon part;
  for (size_t i = 0; i < whole.count && part.count + 2 <= part.points.size(); ++i) {
    const Vec2 from = whole.points[i], to = whole.points[(i + 1) % whole.count];
    // `side` turns the sign so that the part to keep is never negative.
    const float a = (Distance(plane, from) - limit) * side, b = (Distance(plane, to) - limit) * side;
    if (a >= 0) part.points[part.count++] = from;
    // A corner exactly on the line was added above and makes the product zero, so it is not added
    // twice. With a = 3 and b = -1 the new corner lies three quarters of the way along.
    if (a * b < 0) part.points[part.count++] = Lerp(from, to, a / (a - b));
  }
  return part;
}

// Splits the polygon at the first plane into the fully covered part, the strip one pixel wide in
// which coverage changes and, if wanted, the part outside, then does the same to each with the
// remaining planes. The outside matters only for joined shapes, where another plane may still
// cover it.
template <class Emit>
void ForEachPiece(const Polygon& polygon, std::span<const Shape::Plane> planes, bool outsideToo, const Emit& emit) {
  // Cuts that leave nothing end here.
  if (polygon.count < 3) return;
  if (planes.empty()) return emit(polygon);
  const Shape::Plane& plane = planes.front();
  ForEachPiece(Cut(polygon, plane, 0.5f, 1), planes.subspan(1), outsideToo, emit);
  ForEachPiece(Cut(Cut(polygon, plane, 0.5f, -1), plane, -0.5f, 1), planes.subspan(1), outsideToo, emit);
  if (outsideToo) ForEachPiece(Cut(polygon, plane, -0.5f, -1), planes.subspan(1), outsideToo, emit);
}

}  // namespace

struct GraphicsDevice::Body {
  explicit Body(SDL_Renderer* renderer) : renderer(renderer, SDL_DestroyRenderer) { textures.emplace(renderer); }

  // Declared before the textures and so destroyed after them. SDL_DestroyRenderer frees the
  // textures that are left, which must not be destroyed again.
  std::unique_ptr<SDL_Renderer, void (*)(SDL_Renderer*)> renderer;
  std::optional<DeviceTextures> textures;
  std::vector<SDL_Vertex> vertices;
  const Commands* commands = nullptr;
  PixelRect area;
  // Also the index of the layer being drawn on; 0 is the frame itself.
  size_t maskDepth = 0;
  bool failed = false;  // in this frame
  int failedFrames = 0;

  // --- Triangles are collected, then sent with their texture

  template <class MakeVertex>
  void AddPolygon(const Polygon& polygon, const MakeVertex& vertexAt) {
    // A fan around the first corner, which fits because the polygon is convex: five corners give
    // three triangles.
    for (size_t i = 2; i < polygon.count; ++i)
      for (const size_t corner : {size_t(0), i - 1, i}) vertices.push_back(vertexAt(polygon.points[corner]));
  }

  // `place` is in the space that `toPixels` maps to the target, `part` in fractions of the texture.
  void AddQuad(Rect place, Rect part, SDL_Color color, const Transform2D& toPixels = {}) {
    for (const Vec2 corner : {Vec2{0, 0}, {1, 0}, {1, 1}, {0, 0}, {1, 1}, {0, 1}}) {
      const Vec2 at = toPixels.Apply(place.Min() + place.Size() * corner), uv = part.Min() + part.Size() * corner;
      vertices.push_back({{at.x, at.y}, color, {uv.x, uv.y}});
    }
  }

  void Send(SDL_Texture* texture, SDL_BlendMode blend = PremultipliedOver()) {
    if (vertices.empty()) return;
    // SDL takes the blend mode from the texture, or from the renderer when there is none.
    texture ? SDL_SetTextureBlendMode(texture, blend) : SDL_SetRenderDrawBlendMode(renderer.get(), blend);
    failed |= SDL_RenderGeometry(renderer.get(), texture, vertices.data(), int(vertices.size()), nullptr, 0) != 0;
    vertices.clear();
  }

  void SendTextured(SDL_Texture* texture, SDL_BlendMode blend = PremultipliedOver()) {
    // Send would take null to mean plain colour and paint the whole quad, so a missing texture
    // drops the triangles and fails the frame.
    if (texture) return Send(texture, blend);
    vertices.clear();
    failed = true;
  }

  void Clip(const PixelRect& box) {
    const SDL_Rect rect{box.left, box.top, box.Width(), box.Height()};
    SDL_RenderSetClipRect(renderer.get(), &rect);
  }

  void Fill(const PixelRect& box, uint32_t color, SDL_BlendMode blend) {
    // This sends at once, together with anything collected before. Triangles that need a texture
    // must have been sent already.
    AddQuad(RectOf(box), {}, ColorOf(color));
    Send(nullptr, blend);
  }

  // --- The commands

  void Draw(const Command& c) {
    // Masks change the layer and set the clip themselves.
    if (c.kind == Command::BeginMask) return BeginLayer(c.box);
    if (c.kind == Command::EndMask) return EndMask(c);
    Clip(c.box);
    switch (c.kind) {
      case Command::Clear:
        return Fill(c.box, c.color, SDL_BLENDMODE_NONE);
      case Command::Fill:
        return Fill(c.box, c.color, PremultipliedOver());
      case Command::Edged:
        return DrawShape(c, commands->shapes[size_t(c.first)]);
      case Command::Mesh:
        return DrawMesh(c);
      case Command::Text:
        return DrawText(c, commands->texts[size_t(c.first)]);
      case Command::Video:
        return DrawVideo(commands->videos[size_t(c.first)]);
      // Copy, Shifted and Sampled differ only in the transform.
      default:
        return DrawPrint(c, PremultipliedOver());
    }
  }

  void DrawPrint(const Command& c, SDL_BlendMode blend) {
    // Placements lead from target pixels to the print, and a quad needs the other direction. For
    // the others, x = 10 and partX = 8 give an offset of 10.5.
    const Transform2D toPixels =
        c.kind == Command::Sampled
            ? commands->placements[size_t(c.first)].Inverse()
            : Transform2D{1, 0, 0, 1, float(c.x) + float(c.partX) / 16, float(c.y) + float(c.partY) / 16};
    // One pixel larger on every side, to include the transparent rim, into which linear filtering
    // fades the edges.
    AddQuad({-1, -1, float(c.print->Width() + 2), float(c.print->Height() + 2)}, {0, 0, 1, 1}, ColorOf(c.color),
            toPixels);
    SendTextured(textures->Of(*c.print, c.look == Look::Flat), blend);
  }

  // YUV has no alpha, so its colour is not premultiplied.
  void DrawVideo(const VideoQuad& video) {
    // This blend mode multiplies by alpha itself, so the colours are taken at full alpha and the
    // real alpha is put in apart: white at half alpha is 0x80FFFFFF.
    const uint32_t color = (ToPixel(video.color.WithAlpha(1)) & 0xFFFFFF) | (ToPixel(video.color) & 0xFF000000);
    // `part` counts from the bottom and the texture from the top: y 0.25 and height 0.5 become
    // 0.75 and -0.5.
    const Rect upsideDown{video.part.x, 1 - video.part.y, video.part.width, -video.part.height};
    AddQuad(video.rect, upsideDown, ColorOf(color), video.toPixels);
    SendTextured(textures->Of(video), SDL_BLENDMODE_BLEND);
  }

  void DrawShape(const Command& c, const Shape& shape) {
    const std::span planes(shape.planes, size_t(shape.count));
    const auto vertexAt = [&](Vec2 at) {
      float product = 1;
      // For a joined shape this multiplies what each plane leaves uncovered. Two planes that cover
      // half each give 0.25 normally and 0.75 when joined.
      for (const Shape::Plane& plane : planes) product *= shape.joined ? 1 - Coverage(plane, at) : Coverage(plane, at);
      return SDL_Vertex{{at.x, at.y}, ColorOf(c.color, shape.joined ? 1 - product : product), {}};
    };
    ForEachPiece(PolygonOf(c.box), planes, shape.joined, [&](const Polygon& piece) { AddPolygon(piece, vertexAt); });
    Send(nullptr);
  }

  void DrawMesh(const Command& c) {
    for (const Triangle& triangle : std::span(commands->triangles).subspan(size_t(c.first), size_t(c.count))) {
      const PixelRect box = triangle.box;
      // If w does not change across the triangle, the place in the print is linear too and one
      // cell covers the whole box.
      const bool inPerspective = c.print && (triangle.w.x != 0 || triangle.w.y != 0);
      const int cell = inPerspective ? kPerspectiveCell : std::max(box.Width(), box.Height());
      for (int y = box.top; y < box.bottom; y += cell)
        for (int x = box.left; x < box.right; x += cell)
          AddTriangle(triangle, box.Cut({x, y, x + cell, y + cell}), c.print);
    }
    c.print ? SendTextured(textures->Of(*c.print, false)) : Send(nullptr);
  }

  void AddTriangle(const Triangle& t, const PixelRect& within, const Print* print) {
    Polygon polygon = PolygonOf(within);
    std::array<Shape::Plane, 3> planes;
    size_t softCount = 0;
    for (const Triangle::Edge& edge : t.edges) {
      // Turns the edge so that its positive side is the one to keep.
      const float side = edge.flipped ? -1.f : 1.f;
      const Shape::Plane plane{edge.a * side, edge.b * side, edge.c * side};
      // Soft edges fade out. The others are cut exactly at the line, so that neighbours meet there
      // without fading twice.
      if (edge.soft)
        planes[softCount++] = plane;
      else
        polygon = Cut(polygon, plane, 0, 1);
    }
    const std::span soft(planes.data(), softCount);
    const auto vertexAt = [&](Vec2 at) {
      const Vec2 from = at - t.origin;
      float covered = 1;
      for (const Shape::Plane& plane : soft) covered *= Coverage(plane, at);
      const auto channel = [&](int i) {
        return uint8_t(std::clamp(t.color[i].At(from.x, from.y), 0.f, 255.f) * covered + 0.5f);
      };
      const auto texel = [&](const Triangle::Slope& slope, int size) {
        // u, v and w are linear on the screen because they are divided by depth; their quotient is
        // the true place in the print.
        const float inPrint = slope.At(from.x, from.y) / t.w.At(from.x, from.y);
        // Staying half a pixel inside keeps the filter off the transparent rim, and the 1 steps
        // over it: place 10 in a print 64 wide is 11 / 66.
        return (std::clamp(inPrint, 0.5f, float(size) - 0.5f) + 1) / float(size + 2);
      };
      return SDL_Vertex{{at.x, at.y},
                        {channel(2), channel(1), channel(0), channel(3)},
                        print ? SDL_FPoint{texel(t.u, print->Width()), texel(t.v, print->Height())} : SDL_FPoint{}};
    };
    ForEachPiece(polygon, soft, false, [&](const Polygon& piece) { AddPolygon(piece, vertexAt); });
  }

  void DrawText(const Command& c, const TextInk& text) {
    constexpr float kTexel = 1.f / DeviceTextures::kAtlasSide;
    SDL_Texture* atlas = textures->Atlas();
    if (!atlas) return SendTextured(nullptr);
    for (const TextMark& mark : std::span(commands->marks).subspan(text.first, text.count)) {
      const PixelRect box = PixelRect{0, 0, mark.width, mark.height}.Moved(c.x + mark.x, c.y + mark.y);
      if (box.Cut(c.box).Empty()) continue;
      const uint32_t color = text.colors.Of(mark);
      if (!mark.coverage) {
        // The glyphs so far need the atlas and the bar has no texture, so they are sent first.
        // This also keeps the marks in order.
        Send(atlas);
        Fill(box, color, PremultipliedOver());
        continue;
      }
      std::optional<SDL_Point> place = textures->PlaceOf(mark);
      if (!place) {
        // The atlas is full. The collected quads still refer to its present places, so they must
        // be drawn before other glyphs overwrite these.
        Send(atlas);
        textures->EmptyAtlas();
        place = textures->PlaceOf(mark);
      }
      // A glyph that does not fit even the empty atlas is left out.
      if (!place) continue;
      const Rect part{float(place->x) * kTexel, float(place->y) * kTexel, float(mark.width) * kTexel,
                      float(mark.height) * kTexel};
      AddQuad(RectOf(box), part, ColorOf(color));
    }
    Send(atlas);
  }

  // --- The frame is drawn on the first layer: the window's own pixels are lost when it is shown.
  // What is inside a mask is drawn on another layer, which is cut to the mask's shape and laid on what is below.

  SDL_Texture* CurrentLayer() { return textures->Layer(maskDepth, area.Width(), area.Height()); }

  void DrawOnCurrentLayer(const PixelRect& box) {
    SDL_Texture* layer = CurrentLayer();
    failed |= !layer || SDL_SetRenderTarget(renderer.get(), layer) != 0;
    Clip({0, 0, 1, 1});  // SDL skips a clip equal to the last one, although window and layers count rows the other way
    Clip(box);
  }

  void BeginLayer(const PixelRect& box) {
    ++maskDepth;
    DrawOnCurrentLayer(box);
    // The layer still holds what an earlier mask drew, so the box is overwritten with transparent
    // pixels.
    Fill(box, 0, SDL_BLENDMODE_NONE);
  }

  void EndLayer(const PixelRect& box, SDL_BlendMode blend) {
    // Fetched before the depth changes, because afterwards the current layer is the one below.
    SDL_Texture* layer = CurrentLayer();
    --maskDepth;
    DrawOnCurrentLayer(box);
    // The quad has the size of the layer, so texels fall on pixels one to one; the clip limits it
    // to the box.
    AddQuad(RectOf(area), {0, 0, 1, 1}, ColorOf(0xFFFFFFFF));
    SendTextured(layer, blend);
  }

  void EndMask(const Command& c) {
    // First the mask's layer is multiplied by the alpha of the shape, then the result is laid on
    // the layer below.
    const Command& shape = commands->masks[size_t(c.first)];
    if (shape.kind == Command::Copy || shape.kind == Command::Shifted) {  // its quad covers the whole box
      Clip(c.box);
      DrawPrint(shape, KeepWhereCovered());
    } else {
      // Other shapes may leave parts of the box untouched, where multiplying would change nothing.
      // On a cleared layer of their own these parts have alpha 0 and so erase.
      BeginLayer(c.box);
      Draw(shape);
      EndLayer(c.box, KeepWhereCovered());
    }
    EndLayer(c.box, PremultipliedOver());
  }
};

std::unique_ptr<GraphicsDevice> GraphicsDevice::Open(SDL_Window* window) {
  SDL_Renderer* renderer =
      SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC | SDL_RENDERER_TARGETTEXTURE);
  if (!renderer) return nullptr;
  // The body owns the renderer from here on, so the returns below destroy it.
  auto body = std::make_unique<Body>(renderer);
  SDL_RendererInfo info;
  if (SDL_GetRendererInfo(renderer, &info) != 0) return nullptr;
  if (std::min(info.max_texture_width, info.max_texture_height) < kLeastTextureSide) return nullptr;
  // Tries both custom blend modes now, since a renderer may refuse them; the caller then gets
  // null.
  for (const SDL_BlendMode blend : {PremultipliedOver(), KeepWhereCovered()})
    if (SDL_SetRenderDrawBlendMode(renderer, blend) != 0) return nullptr;
  return std::unique_ptr<GraphicsDevice>(new GraphicsDevice(std::move(body)));
}

GraphicsDevice::GraphicsDevice(std::unique_ptr<Body> body) : body_(std::move(body)) {}
GraphicsDevice::~GraphicsDevice() = default;

PixelRect GraphicsDevice::Area() const {
  PixelRect area;
  SDL_GetRendererOutputSize(body_->renderer.get(), &area.right, &area.bottom);
  return area;
}

void GraphicsDevice::Paint(const Commands& commands) {
  Body& body = *body_;
  body.commands = &commands;
  // The layers take their size from this, so BlackenOutside, Present and Read rely on an earlier
  // Paint.
  body.area = Area();
  body.failed = false;
  // Has to come before the first texture is asked for, so that its use is counted for this frame.
  body.textures->NextFrame();
  body.DrawOnCurrentLayer(body.area);
  for (const Command& command : commands.list) body.Draw(command);
}

void GraphicsDevice::BlackenOutside(const PixelRect& kept) {
  const PixelRect all = Area();
  body_->DrawOnCurrentLayer(all);
  // The bars overlap in the corners, which does no harm because they overwrite instead of
  // blending.
  for (const PixelRect& bar : {PixelRect{0, 0, kept.left, all.bottom},
                               {kept.right, 0, all.right, all.bottom},
                               {0, 0, all.right, kept.top},
                               {0, kept.bottom, all.right, all.bottom}})
    if (!bar.Empty()) body_->Fill(bar, ToPixel(kBlack), SDL_BLENDMODE_NONE);
}

bool GraphicsDevice::Present() {
  Body& body = *body_;
  SDL_Renderer* renderer = body.renderer.get();
  SDL_Texture* frame = body.CurrentLayer();
  // Null stands for the window.
  SDL_SetRenderTarget(renderer, nullptr);
  SDL_RenderSetClipRect(renderer, nullptr);
  // The frame replaces the window's pixels, whatever its alpha.
  SDL_SetTextureBlendMode(frame, SDL_BLENDMODE_NONE);
  body.failed |= SDL_RenderCopy(renderer, frame, nullptr, nullptr) != 0;
  SDL_RenderPresent(renderer);
  // Only failures in a row count towards Broken; one good frame sets the count back to 0.
  body.failedFrames = body.failed ? body.failedFrames + 1 : 0;
  // After an error the next frame uploads everything anew.
  if (body.failed) ForgetTextures();
  return !body.failed;
}

Bitmap GraphicsDevice::Read() {
  const PixelRect area = Area();
  Bitmap pixels(area.Width(), area.Height());
  // Reads the layer, which keeps its pixels after the frame has been shown.
  body_->DrawOnCurrentLayer(area);
  SDL_RenderReadPixels(body_->renderer.get(), nullptr, SDL_PIXELFORMAT_ARGB8888, pixels.Row(0), pixels.Stride() * 4);
  SDL_SetRenderTarget(body_->renderer.get(), nullptr);  // or Area would be the layer's, also after a resize
  return pixels;
}

// The old textures are destroyed before the new set begins, so pointers from before are stale.
void GraphicsDevice::ForgetTextures() { body_->textures.emplace(body_->renderer.get()); }
bool GraphicsDevice::Broken() const { return body_->failedFrames >= kFailedFramesUntilBroken; }

}  // namespace sixfold
