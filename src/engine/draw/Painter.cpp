#include "engine/draw/Painter.h"

#include <algorithm>
#include <cmath>
#include <thread>

#include "engine/draw/Commands.h"
#include "engine/draw/PictureStore.h"
#include "engine/draw/TextBody.h"
#include "engine/draw/Workers.h"

namespace sixfold {
namespace {

constexpr int kBandHeight = 40;
constexpr int kMostThreads = 4;  // a frame is short: more threads cost more to wake than they save
constexpr float kMostPixels = 4096;

int Round(float value) { return int(std::lround(std::clamp(value, -1e6f, 1e6f))); }

struct Box {
  float left, top, right, bottom;
};
Box PixelBoundsOf(const Transform2D& toPixels, Rect rect) {
  const Vec2 corners[4] = {toPixels.Apply(rect.Min()), toPixels.Apply({rect.Right(), rect.y}),
                           toPixels.Apply(rect.Max()), toPixels.Apply({rect.x, rect.Top()})};
  const auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
  const auto [top, bottom] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
  return {left, top, right, bottom};
}

// To whole pixels. What is there at all stays visible: a thin line never vanishes.
void Snap(float low, float high, int& first, int& end) {
  first = Round(low), end = Round(high);
  if (first == end && high > low) first = int(std::floor((low + high) / 2)), end = first + 1;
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

// Turned by less than can be seen.
bool Upright(const Transform2D& toPixels, Rect rect) {
  return std::fabs(toPixels.b * rect.width) < 0.05f && std::fabs(toPixels.c * rect.height) < 0.05f;
}
float ScaleX(const Transform2D& t) { return std::hypot(t.a, t.b); }
float ScaleY(const Transform2D& t) { return std::hypot(t.c, t.d); }

// Growing and shrinking pictures are drawn from a few sizes, each twice the next.
float NearestStep(float factor) { return std::exp2(std::round(std::log2(std::clamp(factor, 0.01f, 16.0f)))); }

// Two opposite edges never overlap.
void FitEdges(int& a, int& b, int room) {
  if (a + b <= room) return;
  a = int(int64_t(a) * room / std::max(a + b, 1));
  b = room - a;
}

Shape::Plane Through(Vec2 point, Vec2 along, bool left) {
  const float length = std::max(along.Length(), 1e-6f), side = left ? 1.0f : -1.0f;
  const float a = along.y / length * side, b = -along.x / length * side;
  return {a, b, -(a * point.x + b * point.y)};
}

// The same for both triangles beside it.
struct MeshEdge {
  Vec2 from, to;
  MeshEdge(Vec2 a, Vec2 b) : from(Before(a, b) ? a : b), to(Before(a, b) ? b : a) {}
  static bool Before(Vec2 a, Vec2 b) { return a.x != b.x ? a.x < b.x : a.y < b.y; }
  bool operator<(const MeshEdge& o) const { return from == o.from ? Before(to, o.to) : Before(from, o.from); }
};

float Cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }

}  // namespace

struct Painter::Body {
  explicit Body(int threads) : workers(threads) {}

  struct Clip {
    PixelRect box;
    int mask = -1;  // where its BeginMask stands
  };

  Workers workers;
  Commands commands;
  std::vector<Clip> clips;
  std::vector<Vec2> meshPoints;
  std::vector<MeshEdge> meshEdges;
  Bitmap* target = nullptr;
  Transform2D toPixels;
  float scale = 1;

  PixelRect Visible(const PixelRect& box) const { return box.Cut(clips.back().box); }

  Command& Add(Command::Kind kind, const PixelRect& box) {
    Command& command = commands.list.emplace_back();
    command.kind = kind;
    command.box = box;
    return command;
  }

  static void Dye(Command& command, const Paint& paint) {
    command.look = paint.flat ? Look::Flat : paint.color == kWhite ? Look::Plain : Look::Tinted;
    command.color = ToPixel(paint.color);
  }

  // --- Pictures
  void Picture(Texture::Body& texture, Rect part, Border border, const Transform2D& transform, Rect rect,
               const Paint& paint) {
    if (paint.color.a <= 0 || paint.fillAmount <= 0 || rect.width <= 0 || rect.height <= 0) return;
    if (texture.size.x <= 0 || texture.size.y <= 0) return;
    const Transform2D m = toPixels * transform;
    const Box bounds = PixelBoundsOf(m, rect);
    const bool upright = Upright(m, rect);
    if (Visible(Around(bounds)).Empty() || (m.a == 0 && m.b == 0) || (m.c == 0 && m.d == 0)) return;
    if (paint.fillAmount < 1) {
      Paint whole = paint;
      whole.fillAmount = 1;
      BeginFill(m, rect, paint, upright);
      Picture(texture, part, border, transform, rect, whole);
      EndClip();
      return;
    }

    PrintForm form{.part = part, .border = border};
    PictureStore& store = PictureStore::Get();
    const PixelRect snapped = Snapped(bounds);
    const bool fits = snapped.Width() <= kMostPixels && snapped.Height() <= kMostPixels;
    if (upright && !paint.moving && fits) {
      SizeForm(form, float(snapped.Width()), float(snapped.Height()), std::fabs(m.a), std::fabs(m.d));
      form.flipX = m.a < 0, form.flipY = m.d > 0;
      const PixelRect box = Visible(snapped);
      if (box.Empty()) return;
      Command& command = Add(Command::Copy, box);
      Dye(command, paint);
      command.print = store.Want(texture, form);
      command.x = snapped.left, command.y = snapped.top;
      return;
    }

    const float scaleX = ScaleX(m), scaleY = ScaleY(m);
    const Print* print = nullptr;
    if (upright && paint.moving && fits) {  // as it stood still, or will
      form.flipX = m.a < 0, form.flipY = m.d > 0;
      SizeForm(form, rect.width * scaleX, rect.height * scaleY, scaleX, scaleY);
      const bool usual = std::fabs(scaleX / scale - 1) < 0.001f && std::fabs(scaleY / scale - 1) < 0.001f;
      print = usual ? store.Want(texture, form) : store.FindMade(texture, form);
      if (print) {
        Shifted(*print, bounds, paint);
        return;
      }
      form.flipX = form.flipY = false;
    }
    // Nothing is gained by a print finer than the picture itself, unless its edges keep their width.
    const float stepX = paint.moving ? scale * NearestStep(scaleX / scale) : scaleX;
    const float stepY = paint.moving ? scale * NearestStep(scaleY / scale) : scaleY;
    const float mostX = border.None() ? texture.size.x * part.width : kMostPixels;
    const float mostY = border.None() ? texture.size.y * part.height : kMostPixels;
    SizeForm(form, std::min(rect.width * stepX, mostX), std::min(rect.height * stepY, mostY), stepX, stepY);
    Sampled(*store.Want(texture, form), m, rect, paint);
  }

  static void SizeForm(PrintForm& form, float width, float height, float scaleX, float scaleY) {
    form.width = std::clamp(Round(width), 1, int(kMostPixels));
    form.height = std::clamp(Round(height), 1, int(kMostPixels));
    form.edges = {Round(form.border.left * scaleX), Round(form.border.top * scaleY), Round(form.border.right * scaleX),
                  Round(form.border.bottom * scaleY)};
    if (form.flipX) std::swap(form.edges.left, form.edges.right);
    if (form.flipY) std::swap(form.edges.top, form.edges.bottom);
    FitEdges(form.edges.left, form.edges.right, form.width);
    FitEdges(form.edges.top, form.edges.bottom, form.height);
  }

  void Shifted(const Print& print, const Box& bounds, const Paint& paint) {
    const int x = Round(std::floor(bounds.left * 16 + 0.5f)), y = Round(std::floor(bounds.top * 16 + 0.5f));
    const int left = x >> 4, top = y >> 4;
    const bool whole = (x & 15) == 0 && (y & 15) == 0;
    const int more = whole ? 0 : 1;
    const PixelRect box = Visible({left, top, left + print.Width() + more, top + print.Height() + more});
    if (box.Empty()) return;
    Command& command = Add(whole ? Command::Copy : Command::Shifted, box);
    Dye(command, paint);
    command.print = &print;
    command.x = left, command.y = top;
    command.partX = uint8_t(x & 15), command.partY = uint8_t(y & 15);
  }

  void Sampled(const Print& print, const Transform2D& m, Rect rect, const Paint& paint) {
    const PixelRect box = Visible(Around(PixelBoundsOf(m, rect)));
    if (box.Empty()) return;
    Command& command = Add(Command::Sampled, box);
    Dye(command, paint);
    command.print = &print;
    command.first = int(commands.placements.size());
    const float perX = float(print.Width()) / rect.width, perY = float(print.Height()) / rect.height;
    const Transform2D fromRect{perX, 0, 0, -perY, -rect.x * perX, rect.Top() * perY};
    commands.placements.push_back(fromRect * m.Inverse());
  }

  // --- Plain shapes
  void Filled(const Transform2D& transform, Rect rect, Color color, bool moving) {
    if (color.a <= 0 || rect.width <= 0 || rect.height <= 0) return;
    const Transform2D m = toPixels * transform;
    const Box bounds = PixelBoundsOf(m, rect);
    const bool exact = !moving && Upright(m, rect);
    const PixelRect box = Visible(exact ? Snapped(bounds) : Around(bounds));
    if (box.Empty()) return;
    Command& command = Add(exact ? Command::Fill : Command::Edged, box);
    command.color = ToPixel(color);
    if (exact) return;
    command.first = int(commands.shapes.size());
    commands.shapes.push_back(Outline(m, rect));
  }

  static Shape Outline(const Transform2D& m, Rect rect) {
    const Vec2 corners[4] = {m.Apply(rect.Min()), m.Apply({rect.Right(), rect.y}), m.Apply(rect.Max()),
                             m.Apply({rect.x, rect.Top()})};
    Shape shape{.count = 4};
    const bool left = m.Determinant() < 0;
    for (int i = 0; i < 4; ++i) shape.planes[i] = Through(corners[i], corners[(i + 1) % 4] - corners[i], left);
    return shape;
  }

  // --- Meshes
  void Mesh(const Transform2D& transform, std::span<const MeshVertex> vertices, std::span<const uint16_t> indices,
            Texture::Body* texture) {
    const Transform2D m = toPixels * transform;
    meshPoints.clear(), meshEdges.clear();
    for (const MeshVertex& vertex : vertices) meshPoints.push_back(m.Apply(vertex.position));
    const size_t count = indices.size() / 3 * 3;
    for (size_t i = 0; i < count; ++i) {
      if (indices[i] >= vertices.size()) return;
      const size_t next = i % 3 == 2 ? i - 2 : i + 1;
      if (indices[next] < vertices.size()) meshEdges.push_back({meshPoints[indices[i]], meshPoints[indices[next]]});
    }
    std::sort(meshEdges.begin(), meshEdges.end());

    const Print* print = texture ? MeshPrint(*texture, vertices, indices.first(count)) : nullptr;
    if (texture && !print) return;
    Command* command = nullptr;
    for (size_t i = 0; i < count; i += 3) {
      if (!texture && i + 6 <= count && PlainRect(vertices, indices.subspan(i, 6))) {
        command = nullptr;
        i += 3;
        continue;
      }
      Triangle triangle;
      if (!Measure(triangle, vertices, indices.subspan(i, 3), print)) continue;
      if (!command) {
        command = &Add(Command::Mesh, triangle.box);
        command->print = print;
        command->first = int(commands.triangles.size());
      }
      commands.triangles.push_back(triangle);
      ++command->count;
      command->box = {std::min(command->box.left, triangle.box.left), std::min(command->box.top, triangle.box.top),
                      std::max(command->box.right, triangle.box.right), std::max(command->box.bottom, triangle.box.bottom)};
    }
  }

  // Two triangles that make an upright rectangle of one colour lie on whole pixels, as other rectangles do: they may
  // border on one another anywhere.
  bool PlainRect(std::span<const MeshVertex> vertices, std::span<const uint16_t> six) {
    if (six[0] != six[3] || six[2] != six[4]) return false;
    const uint16_t corners[4] = {six[0], six[1], six[2], six[5]};
    Vec2 p[4];
    for (int i = 0; i < 4; ++i) {
      p[i] = meshPoints[corners[i]];
      if (vertices[corners[i]].color != vertices[corners[0]].color) return false;
    }
    const auto near = [](float a, float b) { return std::fabs(a - b) < 0.01f; };
    const bool tall = near(p[0].x, p[1].x) && near(p[1].y, p[2].y) && near(p[2].x, p[3].x) && near(p[3].y, p[0].y);
    const bool flat = near(p[0].y, p[1].y) && near(p[1].x, p[2].x) && near(p[2].y, p[3].y) && near(p[3].x, p[0].x);
    if (!tall && !flat) return false;
    const PixelRect box = Visible({Round(std::min(p[0].x, p[2].x)), Round(std::min(p[0].y, p[2].y)),
                                   Round(std::max(p[0].x, p[2].x)), Round(std::max(p[0].y, p[2].y))});
    if (!box.Empty()) Add(Command::Fill, box).color = ToPixel(vertices[corners[0]].color);
    return true;
  }

  const Print* MeshPrint(Texture::Body& texture, std::span<const MeshVertex> vertices, std::span<const uint16_t> indices) {
    float seen = 0, shown = 0;  // areas in pixels and of the picture
    for (size_t i = 0; i < indices.size(); i += 3) {
      const uint16_t a = indices[i], b = indices[i + 1], c = indices[i + 2];
      seen += std::fabs(Cross(meshPoints[b] - meshPoints[a], meshPoints[c] - meshPoints[a]));
      shown += std::fabs(Cross(vertices[b].texture - vertices[a].texture, vertices[c].texture - vertices[a].texture));
    }
    if (seen <= 0 || shown <= 0 || texture.size.x <= 0 || texture.size.y <= 0) return nullptr;
    const float step = std::min(1.0f, scale * NearestStep(std::sqrt(seen / shown / texture.size.x / texture.size.y) / scale));
    PrintForm form;
    SizeForm(form, texture.size.x * step, texture.size.y * step, 1, 1);
    return PictureStore::Get().Want(texture, form);
  }

  bool Measure(Triangle& triangle, std::span<const MeshVertex> vertices, std::span<const uint16_t> three,
               const Print* print) {
    const Vec2 p[3] = {meshPoints[three[0]], meshPoints[three[1]], meshPoints[three[2]]};
    const float area = Cross(p[1] - p[0], p[2] - p[0]);
    const auto [left, right] = std::minmax({p[0].x, p[1].x, p[2].x});
    const auto [top, bottom] = std::minmax({p[0].y, p[1].y, p[2].y});
    triangle.box = Visible(Around({left, top, right, bottom}));
    if (!(std::fabs(area) > 1e-4f) || triangle.box.Empty()) return false;

    for (int i = 0; i < 3; ++i) {
      const MeshEdge edge(p[i], p[(i + 1) % 3]);
      const Shape::Plane plane = Through(edge.from, edge.to - edge.from, true);
      const Vec2 opposite = p[(i + 2) % 3];
      const auto [same, end] = std::equal_range(meshEdges.begin(), meshEdges.end(), edge);
      triangle.edges[i] = {plane.a, plane.b, plane.c, end - same == 1,
                           plane.a * opposite.x + plane.b * opposite.y + plane.c < 0};
    }

    triangle.origin = p[0];
    const auto slope = [&](float a, float b, float c) {
      return Triangle::Slope{a, ((b - a) * (p[2].y - p[0].y) - (c - a) * (p[1].y - p[0].y)) / area,
                             ((c - a) * (p[1].x - p[0].x) - (b - a) * (p[2].x - p[0].x)) / area};
    };
    const MeshVertex v[3] = {vertices[three[0]], vertices[three[1]], vertices[three[2]]};
    float channels[3][4], depth[3];
    for (int i = 0; i < 3; ++i) {
      const Color c = v[i].color;
      const float whole = 255 * c.a, values[4] = {c.b * whole, c.g * whole, c.r * whole, whole};
      std::copy(values, values + 4, channels[i]);
      depth[i] = 1 / std::max(v[i].depth, 1e-3f);
    }
    for (int i = 0; i < 4; ++i) triangle.color[i] = slope(channels[0][i], channels[1][i], channels[2][i]);
    if (!print) return true;
    const float width = float(print->Width()), height = float(print->Height());
    const auto u = [&](int i) { return v[i].texture.x * width * depth[i]; };
    const auto w = [&](int i) { return (1 - v[i].texture.y) * height * depth[i]; };
    triangle.u = slope(u(0), u(1), u(2));
    triangle.v = slope(w(0), w(1), w(2));
    triangle.w = slope(depth[0], depth[1], depth[2]);
    return true;
  }

  // --- Texts
  void Text(TextLayout::Body& text, const Transform2D& transform, Color tint, bool moving) {
    const float alpha = tint.a * text.style.color.a;
    const Transform2D m = toPixels * transform;
    const float size = ScaleY(m);
    if (alpha <= 0 || size <= 0 || ScaleX(m) <= 0) return;
    const bool upright = Upright(m, {0, 0, text.box.x, text.box.y}) && m.a > 0 && m.d < 0 && std::fabs(m.a + m.d) < 0.001f * size;
    const bool still = upright && !moving;
    const Vec2 corner{std::floor(m.tx), std::floor(m.ty)};
    const Vec2 part = still ? Vec2(std::floor((m.tx - corner.x) * 16) / 16, std::floor((m.ty - corner.y) * 16) / 16) : Vec2();
    const float drawnSize = still || !moving ? size : scale * NearestStep(size / scale);
    const TextLayout::Body::Drawn& drawn = text.Draw(drawnSize, part);
    if (drawn.bounds.Empty()) return;

    if (still) {
      const int x = int(corner.x), y = int(corner.y);
      const PixelRect bounds = drawn.bounds.Moved(x, y), box = Visible(bounds);
      if (box.Empty()) return;
      if (alpha < 1 && text.style.outlineWidth > 0) {  // the outline must not shine through the text
        Command& command = Add(Command::Copy, box);
        Dye(command, {.color = tint.WithAlpha(alpha)});
        command.print = &text.Picture();
        command.x = bounds.left, command.y = bounds.top;
        return;
      }
      Command& command = Add(Command::Text, box);
      command.x = x, command.y = y;
      command.first = int(commands.texts.size());
      commands.texts.push_back({drawn.marks, {text.style.color, text.style.outlineColor, tint}});
      return;
    }
    const PixelRect& b = drawn.bounds;
    const Rect rect{float(b.left) / drawnSize, float(-b.bottom) / drawnSize, float(b.Width()) / drawnSize,
                    float(b.Height()) / drawnSize};
    const Box bounds = PixelBoundsOf(m, rect);
    if (Visible(Around(bounds)).Empty()) return;
    const Paint paint{.color = tint.WithAlpha(alpha)};
    if (upright && std::fabs(size / drawnSize - 1) < 0.001f) Shifted(text.Picture(), bounds, paint);
    else Sampled(text.Picture(), m, rect, paint);
  }

  // --- Clips and masks
  void BeginClip(const Transform2D& transform, Rect rect) {
    const Transform2D m = toPixels * transform;
    if (Upright(m, rect)) {
      clips.push_back({Visible(Snapped(PixelBoundsOf(m, rect)))});
      return;
    }
    BeginMask([&] { Filled(transform, rect, kWhite, true); });
  }

  // `draw` gives the one command whose alpha is the mask.
  template <class F> void BeginMask(F&& draw) {
    const size_t before = commands.list.size();
    draw();
    PixelRect box;
    if (commands.list.size() > before) {
      box = commands.list.back().box;
      commands.masks.push_back(commands.list.back());
      commands.list.pop_back();
      Add(Command::BeginMask, box).first = int(commands.masks.size()) - 1;
      clips.push_back({box, int(commands.list.size()) - 1});
    } else {
      clips.push_back({});
    }
  }

  void EndClip() {
    if (clips.size() <= 1) return;
    const Clip clip = clips.back();
    clips.pop_back();
    if (clip.mask < 0) return;
    const Command begin = commands.list[size_t(clip.mask)];
    if (int(commands.list.size()) == clip.mask + 1) commands.list.pop_back();  // nothing inside
    else Add(Command::EndMask, begin.box).first = begin.first;
  }

  void BeginFill(const Transform2D& m, Rect rect, const Paint& paint, bool upright) {
    const float amount = paint.fillAmount;
    if (paint.fillFrom == FillFrom::Radial) {
      BeginMask([&] { Sector(m, rect, amount); });
      return;
    }
    Rect part = rect;
    switch (paint.fillFrom) {
      case FillFrom::Right: part.x += rect.width * (1 - amount); [[fallthrough]];
      case FillFrom::Left: part.width *= amount; break;
      case FillFrom::Top: part.y += rect.height * (1 - amount); [[fallthrough]];
      default: part.height *= amount;
    }
    if (upright) clips.push_back({Visible(Snapped(PixelBoundsOf(m, part)))});
    else BeginMask([&] { Filled(toPixels.Inverse() * m, part, kWhite, true); });
  }

  void Sector(const Transform2D& m, Rect rect, float amount) {
    const PixelRect box = Visible(Around(PixelBoundsOf(m, rect)));
    if (box.Empty()) return;
    const float angle = amount * 6.283185307f;
    const bool left = m.Determinant() < 0;
    const Vec2 center = m.Apply(rect.Center());
    Shape shape{.count = 2, .joined = amount > 0.5f};
    shape.planes[0] = Through(center, m.ApplyVector({0, 1}), !left);
    shape.planes[1] = Through(center, m.ApplyVector({std::sin(angle), std::cos(angle)}), left);
    Command& command = Add(Command::Edged, box);
    command.color = ToPixel(kWhite);
    command.first = int(commands.shapes.size());
    commands.shapes.push_back(shape);
  }
};

Painter::Painter(int threads)
    : body_(std::make_unique<Body>(threads > 0 ? threads : std::clamp(int(std::thread::hardware_concurrency()), 1, kMostThreads))) {}
Painter::~Painter() = default;

void Painter::Begin(Bitmap& target, const Transform2D& canvasToPixels) {
  body_->target = &target;
  body_->toPixels = canvasToPixels;
  body_->scale = std::sqrt(std::fabs(canvasToPixels.Determinant()));
  body_->commands.Clear();
  body_->clips.assign(1, {{0, 0, target.Width(), target.Height()}});
  PictureStore::Get().NextFrame(body_->scale);
  FontStore::Get().NextFrame();
}

void Painter::End() {
  while (body_->clips.size() > 1) body_->EndClip();
  PictureStore::Get().MakeWanted(body_->workers);
  Bitmap& target = *body_->target;
  const Canvas canvas{target.Row(0), target.Stride()};
  const int bands = (target.Height() + kBandHeight - 1) / kBandHeight;
  body_->workers.Run(bands, [&](int band) {
    const int top = band * kBandHeight;
    PaintBand(body_->commands, canvas, target.Width(), top, std::min(top + kBandHeight, target.Height()));
  });
}

void Painter::Clear(Color color) {
  const PixelRect all{0, 0, body_->target->Width(), body_->target->Height()};
  if (all.Empty()) return;
  body_->Add(Command::Clear, all).color = ToPixel(color);
}

void Painter::FillRect(const Transform2D& transform, Rect rect, Color color, bool moving) {
  body_->Filled(transform, rect, color, moving);
}

void Painter::DrawTexture(const Texture& texture, const Transform2D& transform, Rect rect, const Paint& paint) {
  body_->Picture(texture.GetBody(), {0, 0, 1, 1}, {}, transform, rect, paint);
}

void Painter::DrawPart(const Texture& texture, Rect part, const Transform2D& transform, Rect rect, const Paint& paint) {
  body_->Picture(texture.GetBody(), part, {}, transform, rect, paint);
}

void Painter::DrawSliced(const Texture& texture, Border border, const Transform2D& transform, Rect rect,
                         const Paint& paint) {
  body_->Picture(texture.GetBody(), {0, 0, 1, 1}, border, transform, rect, paint);
}

void Painter::DrawMesh(const Transform2D& transform, std::span<const MeshVertex> vertices,
                       std::span<const uint16_t> indices, const Texture* texture) {
  body_->Mesh(transform, vertices, indices, texture ? &texture->GetBody() : nullptr);
}

void Painter::DrawText(const TextLayout& layout, const Transform2D& transform, Color tint, bool moving) {
  body_->Text(layout.GetBody(), transform, tint, moving);
}

void Painter::PushClip(const Transform2D& transform, Rect rect) { body_->BeginClip(transform, rect); }
void Painter::PopClip() { body_->EndClip(); }

void Painter::PushMask(const Texture& texture, const Transform2D& transform, Rect rect, Border border) {
  body_->BeginMask([&] { body_->Picture(texture.GetBody(), {0, 0, 1, 1}, border, transform, rect, {}); });
}
void Painter::PopMask() { body_->EndClip(); }

}  // namespace sixfold
