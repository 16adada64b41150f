// Triangles: their edges, colours and pictures, ready for painting.
#include <algorithm>
#include <cmath>

#include "engine/draw/Recorder.h"

namespace sixfold::raster {
namespace {

float Cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }

}  // namespace

// All corners are brought to pixels once, so triangles that share an index share the very same
// floats. meshPoints and meshEdges hold this call's mesh only; PlainRect, MeshPrint and Measure
// look up meshPoints with the same indices as `vertices`.
void Recorder::Mesh(const Transform2D& transform, std::span<const MeshVertex> vertices,
                    std::span<const uint16_t> indices, Texture::Body* texture) {
  const Transform2D m = toPixels * transform;
  meshPoints.clear(), meshEdges.clear();
  for (const MeshVertex& vertex : vertices) meshPoints.push_back(m.Apply(vertex.position));
  // One index beyond the vertices drops the whole mesh, before any index is used for a lookup.
  if (std::any_of(indices.begin(), indices.end(), [&](uint16_t i) { return i >= vertices.size(); })) return;
  const size_t count = indices.size() / 3 * 3;
  // Each index gives the edge to its triangle's next corner, and the third goes back to the first:
  // 5 pairs with 3.
  for (size_t i = 0; i < count; ++i)
    meshEdges.push_back({meshPoints[indices[i]], meshPoints[indices[i % 3 == 2 ? i - 2 : i + 1]]});
  // Measure looks edges up by equal_range, which needs this order.
  std::sort(meshEdges.begin(), meshEdges.end());

  const Print* print = texture ? MeshPrint(*texture, vertices, indices.first(count)) : nullptr;
  if (texture && !print) return;
  Command* command = nullptr;
  for (size_t i = 0; i < count; i += 3) {
    if (!texture && i + 6 <= count && PlainRect(vertices, indices.subspan(i, 6))) {
      // Triangles after this rectangle need a new command, or they would be painted before its
      // Fill. The step below and the loop's own together pass all six indices.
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
                    std::max(command->box.right, triangle.box.right),
                    std::max(command->box.bottom, triangle.box.bottom)};
  }
}

// Two triangles that make an upright rectangle of one colour lie on whole pixels, as other rectangles do: they may
// border on one another anywhere.
bool Recorder::PlainRect(std::span<const MeshVertex> vertices, std::span<const uint16_t> six) {
  // Recognised is the pattern 0 1 2 0 2 3, where both triangles share the diagonal. Other orders
  // are painted as triangles.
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
  // Neighbours that share an edge round it alike: one that ends at 20.6 stops at 21, where the
  // next begins. The minimum and maximum also cover mirrored transforms.
  const PixelRect box = Visible({Round(std::min(p[0].x, p[2].x)), Round(std::min(p[0].y, p[2].y)),
                                 Round(std::max(p[0].x, p[2].x)), Round(std::max(p[0].y, p[2].y))});
  if (!box.Empty()) Add(Command::Fill, box).color = ToPixel(vertices[corners[0]].color);
  return true;
}

// One print serves the whole mesh, sized by its average scale. Both sums hold doubled areas, so
// the factor cancels out. A 512 by 512 picture shown whole on 128 by 128 pixels gives 32768 / 2 /
// 512 / 512 = 0.0625, whose root is 0.25.
const Print* Recorder::MeshPrint(Texture::Body& texture, std::span<const MeshVertex> vertices,
                                 std::span<const uint16_t> indices) {
  float seen = 0, shown = 0;  // areas in pixels and of the picture
  for (size_t i = 0; i < indices.size(); i += 3) {
    const uint16_t a = indices[i], b = indices[i + 1], c = indices[i + 2];
    seen += std::fabs(Cross(meshPoints[b] - meshPoints[a], meshPoints[c] - meshPoints[a]));
    shown += std::fabs(Cross(vertices[b].texture - vertices[a].texture, vertices[c].texture - vertices[a].texture));
  }
  if (seen <= 0 || shown <= 0 || texture.size.x <= 0 || texture.size.y <= 0) return nullptr;
  const float step =
      std::min(1.0f, scale * NearestStep(std::sqrt(seen / shown / texture.size.x / texture.size.y) / scale));
  const PrintForm form{.width = std::max(1, Round(texture.size.x * step)),
                       .height = std::max(1, Round(texture.size.y * step))};
  return PictureStore::Get().Want(texture, form, loaders);
}

// Gives false for a triangle that is too thin or out of sight; the caller then leaves it out.
bool Recorder::Measure(Triangle& triangle, std::span<const MeshVertex> vertices, std::span<const uint16_t> three,
                       const Print* print) {
  const Vec2 p[3] = {meshPoints[three[0]], meshPoints[three[1]], meshPoints[three[2]]};
  const float area = Cross(p[1] - p[0], p[2] - p[0]);
  const auto [left, right] = std::minmax({p[0].x, p[1].x, p[2].x});
  const auto [top, bottom] = std::minmax({p[0].y, p[1].y, p[2].y});
  triangle.box = Visible(Around({left, top, right, bottom}));
  // Written as a negation so that NaN fails too. `slope` divides by the area, whose sign must stay
  // for either winding to work.
  if (!(std::fabs(area) > 1e-4f) || triangle.box.Empty()) return false;

  for (int i = 0; i < 3; ++i) {
    // MeshEdge orders its ends, so both neighbours compute exactly the same plane and cannot
    // disagree about a pixel between them.
    const MeshEdge edge(p[i], p[(i + 1) % 3]);
    const Shape::Plane plane = Through(edge.from, edge.to - edge.from, true);
    const Vec2 opposite = p[(i + 2) % 3];
    // An edge found once in the mesh lies on its outside. The opposite corner then tells on which
    // side of the plane the triangle is.
    const auto [same, end] = std::equal_range(meshEdges.begin(), meshEdges.end(), edge);
    triangle.edges[i] = {plane.a, plane.b, plane.c, end - same == 1,
                         plane.a * opposite.x + plane.b * opposite.y + plane.c < 0};
  }

  triangle.origin = p[0];
  // The value at p[0] and its change per pixel to the right and down. Corners (0,0), (10,0),
  // (0,10) with values 0, 100, 0 give 0, 10, 0.
  const auto slope = [&](float a, float b, float c) {
    return Triangle::Slope{a, ((b - a) * (p[2].y - p[0].y) - (c - a) * (p[1].y - p[0].y)) / area,
                           ((c - a) * (p[1].x - p[0].x) - (b - a) * (p[2].x - p[0].x)) / area};
  };
  const MeshVertex v[3] = {vertices[three[0]], vertices[three[1]], vertices[three[2]]};
  float channels[3][4], depth[3];
  for (int i = 0; i < 3; ++i) {
    const Color c = v[i].color;
    // Colours are multiplied by alpha before they are interpolated, so a transparent corner adds
    // none of its colour.
    const float whole = 255 * c.a, values[4] = {c.b * whole, c.g * whole, c.r * whole, whole};
    std::copy(values, values + 4, channels[i]);
    // Across the target 1 / depth changes evenly, depth itself does not. u and v below are
    // multiplied by it, so a position in the print is u / w and v / w.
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

}  // namespace sixfold::raster
