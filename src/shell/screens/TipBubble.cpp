/*
 * Keeps a bubble beside an anchor node until the next press. ShowText sets the text and its width,
 * then ShowAt activates the root, rebuilds the layout and only then places the bubble, since its
 * position depends on its finished size. The side and spacing must be set before that, through
 * ApplyPosition or the template's values.
 */
#include "shell/screens/TipBubble.h"

#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"

namespace sixfold {
namespace {

// Which way the bubble lies from its anchor along each axis, by TipAlign.
constexpr Vec2 kSides[] = {{0, 1}, {0, -1}, {-1, 0}, {1, 0}, {-1, 1}, {1, 1}, {-1, -1}, {1, -1}};

// The bubble's middle along one axis.
float Beside(float side, float min, float max, float spacing, float size) {
  // On an axis with no side, the spacing shifts the bubble from the anchor's middle. Otherwise it
  // is the gap between the two edges: side 1, max 50, spacing 30 and size 100 give 50 + 30 + 50 =
  // 130.
  if (side == 0) return (min + max) / 2 + spacing;
  return (side < 0 ? min : max) + side * (spacing + size / 2);
}

// A limit of zero or less means that the bubble fills the axis. std::clamp must not get reversed
// bounds, so the middle then stays as it is.
float KeepInside(float middle, float limit) { return limit > 0 ? std::clamp(middle, -limit, limit) : middle; }

}  // namespace

void TipBubble::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("bubble", bubble)("align", align)("spacing", spacing)("margin", margin)("maxTextWidth", maxTextWidth);
}

void TipBubble::Awake() {
  GetNode().Stretch();
  EnsureBound();
  for (Graphic* graphic : GetNode().GetAllBelow<Graphic>()) graphic->SetTapTarget(false);
  // Kept apart from the current values, so that an override for one showing does not carry over to
  // the next ApplyPosition.
  defaultAlign = align;
  defaultSpacing = spacing;
  Hide();
}

void TipBubble::Update() {
  // The press that opened the bubble may still be reported in the same frame and must not close
  // it.
  if (Time::Frame() != openFrame && Input::PressedNow()) Hide();
}

void TipBubble::ApplyPosition(std::optional<TipAlign> alignOverride, std::optional<Vec2> spacingOverride) {
  align = alignOverride.value_or(defaultAlign);
  spacing = spacingOverride.value_or(defaultSpacing);
}

void TipBubble::ShowText(Text& text, std::string content, const Node& anchor) {
  text.SetText(std::move(content));
  text.GetNode().SetSize({std::min(std::ceil(text.PreferredWidth()), maxTextWidth), text.GetNode().Size().y});
  ShowAt(anchor);
}

void TipBubble::ShowAt(const Node& anchor) {
  ShowSwitch(true);
  openFrame = Time::Frame();
  GetNode().MoveToLast();
  if (!bubble) return;
  RebuildLayout(*bubble);
  PositionBubble(anchor);
}

void TipBubble::PositionBubble(const Node& anchor) {
  Vec2 min{INFINITY, INFINITY}, max = -min;
  for (const Vec2 corner : anchor.WorldCorners()) {
    const Vec2 at = GetNode().ToLocal(corner);
    min = {std::min(min.x, at.x), std::min(min.y, at.y)};
    max = {std::max(max.x, at.x), std::max(max.y, at.y)};
  }
  const Vec2 side = kSides[size_t(align)], size = bubble->Size();
  const Vec2 limit = (GetNode().Size() - size) / 2 - Vec2{margin, margin};
  const Vec2 middle{KeepInside(Beside(side.x, min.x, max.x, spacing.x, size.x), limit.x),
                    KeepInside(Beside(side.y, min.y, max.y, spacing.y, size.y), limit.y)};
  // The position is that of the pivot, not of the middle: a pivot of 0 on a width of 100 moves it
  // by -50.
  bubble->SetAnchoredPosition(middle + size * (bubble->Pivot() - Vec2{0.5f, 0.5f}));
}

}  // namespace sixfold
