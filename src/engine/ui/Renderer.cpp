/*
 * Draws the node tree through a painter and finds the node under a screen point. For drawing,
 * Visit walks the tree depth first, passing transform, size, alpha, clip and layer down, and Add
 * records what can be seen. The records are then sorted in stretches and shown, with SwitchClip
 * changing the painter's clips in between. The hit test is a walk of its own: Finder carries the
 * point down into each node's space and keeps the last hit on the highest layer.
 */
#include "engine/ui/Renderer.h"

#include <algorithm>
#include <vector>

#include "engine/core/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/SpriteRenderer.h"

namespace sixfold {
namespace {

constexpr Rect kVisible{-kCanvasSize.x / 2, -kCanvasSize.y / 2, kCanvasSize.x, kCanvasSize.y};

Rect LocalRect(const Node& node, Vec2 size) {
  return {-size.x * node.Pivot().x, -size.y * node.Pivot().y, size.x, size.y};
}

bool Touch(const Rect& a, const Rect& b) {
  return a.x < b.Right() && b.x < a.Right() && a.y < b.Top() && b.y < a.Top();
}

// Rects that lie apart give a size of zero, not a negative one: 0 to 10 and 20 to 30 start at 20
// with a width of max(0, 10 - 20) = 0. Visit drops the children of such a clip.
Rect Common(const Rect& a, const Rect& b) {
  const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  return {x, y, std::max(0.f, std::min(a.Right(), b.Right()) - x), std::max(0.f, std::min(a.Top(), b.Top()) - y)};
}

}  // namespace

// The tree is written down as a list of drawings in its order; stretches of one layer and order are then sorted.
// The lists keep their memory from frame to frame and are empty in between.
struct Renderer::Body {
  // What comes down from the nodes above.
  struct Above {
    Transform2D toCanvas;
    Vec2 size;
    float alpha = 1;
    int clip = 0;
    int layer = 0;
  };
  struct Drawing {
    Component* component;
    int clip;
    DrawnAt at;
  };
  // A tree linked by index: `above` is the enclosing clip, and clip 0 is the whole visible area.
  // `rect` is in the masking node's space; `bounds` is a box in canvas units around what this clip
  // and those above it leave, and serves to skip what can't be seen.
  struct Clip {
    int above = -1, depth = 0;
    const Image* shape = nullptr;
    Transform2D toCanvas;
    Rect rect, bounds;
  };
  // Compared by layer, order, then `first`, which differs for each stretch, so even an unstable
  // sort keeps tree order. Stretches (0, 0, 0, 3), (1, 0, 3, 5) and (0, 0, 5, 6) draw 0 to 2, then
  // 5, then 3 and 4.
  struct Stretch {
    int layer, order, first, end;
    auto operator<=>(const Stretch&) const = default;
  };

  void Visit(const Node& node, const Above& above);
  void Add(Component* component, const Above& at, const Rect& rect, int layer, int order);
  void Show(const Drawing& drawing, Painter& painter);
  void SwitchClip(int to, Painter& painter);
  void PushClips(int to, int depth, Painter& painter);

  std::vector<Drawing> drawings;
  std::vector<Clip> clips;
  std::vector<Stretch> stretches;
  int clip = 0;  // while drawing: the innermost one in force
  uint32_t frame = 0;
};

void Renderer::Body::Visit(const Node& node, const Above& above) {
  Above here = above;
  const Mask* mask = nullptr;
  int graphics = 0;
  // Groups, canvases and masks are read before anything is added, so they count for the node's own
  // graphics wherever they stand among its components.
  for (const Component* c : node.Components()) {
    const Role role = c->GetRole();
    if (role == Role::None || !c->Live()) continue;
    if (role == Role::Graphic || role == Role::Sprite)
      ++graphics;
    else if (role == Role::CanvasGroup)
      here.alpha *= static_cast<const CanvasGroup*>(c)->Alpha();
    else if (role == Role::Canvas)
      here.layer = int(static_cast<const Canvas*>(c)->Layer());
    else if (role == Role::Mask)
      mask = static_cast<const Mask*>(c);
  }
  // Alpha is multiplied on the way down, so nothing below could show either.
  if (here.alpha <= 0) return;
  here.size = node.Size(above.size);
  here.toCanvas = above.toCanvas * node.LocalTransform(above.size);
  if (here.toCanvas.Determinant() == 0) return;

  const Rect rect = LocalRect(node, here.size);
  const Image* shape = mask ? mask->Shape() : nullptr;
  if (graphics > 0) {
    for (Component* c : node.Components()) {
      const Role role = c->GetRole();
      if ((role != Role::Graphic && role != Role::Sprite) || !c->Live()) continue;
      if (role == Role::Sprite) {
        const auto* sprite = static_cast<const SpriteRenderer*>(c);
        if (sprite->color.a > 0 && sprite->GetSprite())
          Add(c, here, sprite->LocalBounds(), int(sprite->layer), sprite->order);
      } else if (static_cast<const Graphic*>(c)->Alpha() > 0 && !(shape == c && !mask->ShowGraphic())) {
        Add(c, here, rect, here.layer, 0);
      }
    }
  }
  if (node.Children().empty()) return;
  if (mask) {
    // The node's own graphics were added with the outer clip: a mask cuts only what is below it.
    // `outer` refers into `clips` and must not be used after the push_back.
    const Clip& outer = clips[size_t(here.clip)];
    const Rect cut = shape ? shape->DrawnRect(rect) : rect;
    const Clip inner{
        here.clip, outer.depth + 1, shape, here.toCanvas, cut, Common(outer.bounds, here.toCanvas.Bounds(cut))};
    if (inner.bounds.width <= 0 || inner.bounds.height <= 0) return;
    here.clip = int(clips.size());
    clips.push_back(inner);
  }
  for (const Node* child : node.Children())
    if (child->Active()) Visit(*child, here);
}

void Renderer::Body::Add(Component* component, const Above& at, const Rect& rect, int layer, int order) {
  const Rect& visible = clips[size_t(at.clip)].bounds;
  auto* graphic = component->GetRole() == Role::Graphic ? static_cast<Graphic*>(component) : nullptr;
  // A graphic may draw beyond its rect, so its extent gets a second look before it is dropped.
  if (!Touch(at.toCanvas.Bounds(rect), visible)) {
    if (!graphic || !Touch(at.toCanvas.Bounds(graphic->Extent(rect)), visible)) return;
  }
  if (stretches.empty() || stretches.back().layer != layer || stretches.back().order != order)
    stretches.push_back({layer, order, int(drawings.size()), 0});
  Motion& motion = graphic ? graphic->motion : static_cast<SpriteRenderer*>(component)->motion;
  drawings.push_back({component, at.clip, {at.toCanvas, rect, at.alpha, motion.Follow(at.toCanvas, rect, frame)}});
  stretches.back().end = int(drawings.size());
}

void Renderer::Body::Show(const Drawing& drawing, Painter& painter) {
  Component* const at = drawing.component;
  Guard(at, "Draw", [&] {
    if (at->GetRole() == Role::Graphic)
      static_cast<Graphic*>(at)->Draw(painter, drawing.at);
    else
      static_cast<SpriteRenderer*>(at)->Draw(painter, drawing.at);
  });
}

// Leaves the clips that do not hold `to`, and enters those that do.
void Renderer::Body::SwitchClip(int to, Painter& painter) {
  // Climbs from `inner` to the depth of `outer` and checks that it arrives there. Clip 0 holds all
  // others, so the loop below ends there at the latest.
  const auto holds = [&](int outer, int inner) {
    while (clips[size_t(inner)].depth > clips[size_t(outer)].depth) inner = clips[size_t(inner)].above;
    return inner == outer;
  };
  while (!holds(clip, to)) {
    clips[size_t(clip)].shape ? painter.PopMask() : painter.PopClip();
    clip = clips[size_t(clip)].above;
  }
  PushClips(to, clips[size_t(clip)].depth, painter);
  clip = to;
}

// Recurses before it pushes, so that outer clips are entered first. `depth` is that of the clip
// still in force, where the climb stops.
void Renderer::Body::PushClips(int to, int depth, Painter& painter) {
  const Clip& entered = clips[size_t(to)];
  if (entered.depth == depth) return;
  PushClips(entered.above, depth, painter);
  if (!entered.shape) return painter.PushClip(entered.toCanvas, entered.rect);
  painter.PushMask(*entered.shape->GetSprite()->texture, entered.toCanvas, entered.rect, entered.shape->DrawnBorder());
}

Renderer::Renderer() : body_(new Body) {}
Renderer::~Renderer() = default;

void Renderer::Draw(const World& world, Painter& painter) {
  Body& body = *body_;
  ++body.frame;
  // Has to be clip 0: Visit starts from that index, and `clip` is 0 between frames.
  body.clips.push_back({.rect = kVisible, .bounds = kVisible});
  for (const Node* top : world.Tops())
    body.Visit(*top, {Transform2D::Scale({kUnitsPerWorldUnit, kUnitsPerWorldUnit}), {}});

  std::sort(body.stretches.begin(), body.stretches.end());
  painter.PushClip({}, kVisible);
  for (const Body::Stretch& stretch : body.stretches) {
    for (int i = stretch.first; i < stretch.end; ++i) {
      const Body::Drawing& drawing = body.drawings[size_t(i)];
      if (drawing.clip != body.clip) body.SwitchClip(drawing.clip, painter);
      body.Show(drawing, painter);
    }
  }
  // Takes back the remaining clips, which keeps the painter's pushes and pops paired and leaves
  // `clip` at 0 for the next frame.
  body.SwitchClip(0, painter);
  painter.PopClip();
  body.drawings.clear(), body.clips.clear(), body.stretches.clear();
}

// --- What lies under a finger

namespace {

struct Finder {
  Node* found = nullptr;
  int foundLayer = -1;

  // `point` is in the parent's local space.
  void Visit(Node& node, Vec2 point, Vec2 parentSize, int layer) {
    const Mask* mask = nullptr;
    for (const Component* c : node.Components()) {
      const Role role = c->GetRole();
      if (role == Role::None || !c->Live()) continue;
      if (role == Role::Mask) mask = static_cast<const Mask*>(c);
      // Gives up the whole branch, so no canvas or group further down can bring it back.
      if (role == Role::CanvasGroup && !static_cast<const CanvasGroup*>(c)->BlocksTaps()) return;
      if (role != Role::Canvas) continue;
      if (!static_cast<const Canvas*>(c)->HitTests()) return;
      layer = int(static_cast<const Canvas*>(c)->Layer());
    }
    const Transform2D placed = node.LocalTransform(parentSize);
    if (placed.Determinant() == 0) return;
    const Vec2 local = placed.Inverse().Apply(point), size = node.Size(parentSize);
    const bool inside = LocalRect(node, size).Contains(local);
    // Nodes come in tree order, so on equal layers the later one wins. After a hit on layer 2, one
    // on layer 1 changes nothing.
    if (inside && layer >= foundLayer && Takes(node, local)) found = &node, foundLayer = layer;
    // Checked after the node itself, as a mask cuts only what is below. Without a mask, children
    // outside their parent's rect can still be hit.
    if (mask && !inside) return;
    if (const Image* shape = mask ? mask->Shape() : nullptr; shape && !shape->Covers(local)) return;
    for (Node* child : node.Children())
      if (child->Active()) Visit(*child, local, size, layer);
  }

  static bool Takes(const Node& node, Vec2 local) {
    for (const Component* c : node.Components())
      if (c->GetRole() == Role::Graphic && c->Live())
        if (auto* graphic = static_cast<const Graphic*>(c); graphic->TapTarget() && graphic->TakesPointer(local))
          return true;
    return false;
  }
};

}  // namespace

Node* HitTest(const World& world, Vec2 screen) {
  if (!kVisible.Contains(screen)) return nullptr;
  Finder finder;
  // Top nodes are placed in world units, so the point is converted once here and then goes down
  // through the inverse transforms.
  for (Node* top : world.Tops()) finder.Visit(*top, Screen::ToWorld(screen), {}, 0);
  return finder.found;
}

}  // namespace sixfold
