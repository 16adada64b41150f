/*
 * Computes the sizes and positions of nodes from their contents and their layout groups. For each
 * axis, Fit sizes nodes from the inside out by asking WishOf, then Arrange lets each group place
 * its children from the outside in. WishOf and a group's Measure call each other down the tree, so
 * a nested group answers for its contents. The layout marks on the nodes steer the pass: an
 * unmarked node ends the descent, and the marks are cleared once both axes are done.
 */
#include "engine/ui/Layout.h"

#include <cmath>

#include "engine/core/World.h"
#include "engine/ui/Graphic.h"

namespace sixfold {
namespace {

// Returns a reference, so that Fit can change one axis of a size and keep the other.
float& Side(Vec2& of, Axis axis) { return axis == Axis::X ? of.x : of.y; }
float Side(const Vec2& of, Axis axis) { return axis == Axis::X ? of.x : of.y; }

// The enabled component with a role, whether or not the node is active: hidden panels are laid out before they show.
template <class T>
T* Find(const Node& node, Role role) {
  // The role stands in for a type check: the cast relies on each role belonging to the class that
  // is asked for.
  for (Component* c : node.Components())
    if (c->GetRole() == role && c->Enabled() && !c->Destroyed()) return static_cast<T*>(c);
  return nullptr;
}

bool Takes(const Node& child) {
  if (!child.Active()) return false;
  const auto* element = Find<LayoutElement>(child, Role::LayoutElement);
  return !element || !element->ignoreLayout;
}

// Without a wish of any kind a node wants to stay as it is, or as `otherwise` says.
Wish WishOf(const Node& node, Axis axis, float otherwise) {
  Wish wish;
  // A group alone decides, even if the node also has an image as its background. An empty group
  // wants its padding, not `otherwise`.
  if (const auto* group = Find<LayoutGroup>(node, Role::LayoutGroup)) {
    wish = group->Measure(axis);
  } else {
    for (const Component* c : node.Components()) {
      if (c->GetRole() != Role::Graphic || !c->Enabled() || c->Destroyed()) continue;
      const auto* graphic = static_cast<const Graphic*>(c);
      const float preferred = axis == Axis::X ? graphic->PreferredWidth() : graphic->PreferredHeight();
      // The graphic with the largest preferred size wins, and the minimum comes from the same one.
      // Heights have no smaller minimum, so only widths can be squeezed.
      if (preferred > wish.preferred) wish = {axis == Axis::X ? graphic->MinWidth() : preferred, preferred};
    }
    if (wish.preferred <= 0) wish = {otherwise, otherwise};
  }
  if (const auto* element = Find<LayoutElement>(node, Role::LayoutElement)) {
    const float preferred = Side(element->preferredSize, axis), min = Side(element->minSize, axis);
    // An override also replaces the minimum, so the child no longer shrinks unless minSize allows
    // it: preferred 50 gives {50, 50}, and with a minimum of 20 {20, 50}.
    if (preferred >= 0) wish = {preferred, preferred};
    if (min >= 0) wish.min = min;
    // A minimum above the preferred size raises it: a text of 80 with a minimum of 100 wants 100.
    wish.preferred = std::max(wish.preferred, wish.min);
  }
  return wish;
}

// --- The pass. Each step goes through the marked nodes only, and marks what its changes reach.

// From the inside out: fitters take the size of their contents.
void Fit(Node& node, Axis axis) {
  if (!node.LayoutMarked()) return;
  // Children come first, because this node's wish may be measured from their sizes.
  for (Node* child : node.Children())
    if (child->Active()) Fit(*child, axis);
  const auto* fitter = Find<ContentSizeFitter>(node, Role::SizeFitter);
  if (!fitter || !(axis == Axis::X ? fitter->fitWidth : fitter->fitHeight)) return;
  Vec2 size = node.Size();
  Side(size, axis) = WishOf(node, axis, Side(size, axis)).preferred;
  node.SetSize(size);
}

// From the outside in: groups place their children.
void Arrange(Node& node, Axis axis) {
  if (!node.LayoutMarked()) return;
  // Runs before the descent, as the children arrange their own contents within the sizes they get
  // here.
  if (auto* group = Find<LayoutGroup>(node, Role::LayoutGroup)) group->Arrange(axis);
  for (Node* child : node.Children()) {
    if (!child->Active()) continue;
    const Placement& place = child->GetPlacement();
    // A child with differing anchors stretches with its parent, so the resize is passed on to it
    // before the descent reaches it.
    if (node.Resized() && Side(place.anchorMin, axis) != Side(place.anchorMax, axis)) child->MarkResized();
    Arrange(*child, axis);
  }
}

void ClearMarks(Node& node) {
  if (!node.LayoutMarked()) return;
  node.ClearLayoutMark();
  for (Node* child : node.Children())
    if (child->Active()) ClearMarks(*child);
}

void LayOut(Node& top) {
  if (!top.LayoutMarked()) return;
  for (const Axis axis : {Axis::X, Axis::Y}) {
    Fit(top, axis);
    Arrange(top, axis);
  }
  // Not before both axes are done: the marks that the widths leave behind also guide the heights.
  ClearMarks(top);
}

void MarkAll(Node& node) {
  node.MarkLayout();
  for (Node* child : node.Children()) MarkAll(*child);
}

}  // namespace

Vec2 PreferredSizeOf(const Node& node) {
  const Vec2 size = node.Size();
  // Measures without changing anything. The height is the one at the present width, not at the
  // preferred width returned beside it.
  return {WishOf(node, Axis::X, size.x).preferred, WishOf(node, Axis::Y, size.y).preferred};
}

void RebuildLayout(Node& top) {
  // Marks inactive nodes too, though the pass skips inactive children. The top itself isn't
  // tested, so a hidden panel can be laid out by passing it here.
  MarkAll(top);
  LayOut(top);
}

void RebuildAllLayout() {
  for (Node* top : World::Get().Tops()) RebuildLayout(*top);
}

void RunMarkedLayout() {
  for (Node* top : World::Get().Tops()) LayOut(*top);
}

// --- Groups

void Padding::ReadValue(JsonReader& from) {
  if (from.Peek() == JsonReader::Kind::Number) {
    left = right = top = bottom = from.ReadFloat();
  } else if (from.Peek() == JsonReader::Kind::List) {
    std::vector<float> sides;
    sixfold::ReadValue(from, sides);
    if (sides.size() != 4) return from.Problem("padding has four sides");
    // The order of the list differs from that of the members: [1, 2, 3, 4] is left 1, bottom 2,
    // right 3, top 4.
    left = sides[0], bottom = sides[1], right = sides[2], top = sides[3];
  } else {
    ReadMembers(from, this, ReadersOf<Padding>());
  }
}

float LayoutGroup::Inner(Axis axis) const {
  const Vec2 size = GetNode().Size();
  return axis == Axis::X ? size.x - padding.left - padding.right : size.y - padding.top - padding.bottom;
}

void LayoutGroup::Place(Node& child, Axis axis, float at, float size) const {
  Placement place = child.GetPlacement();
  if (axis == Axis::X) {
    place.anchorMin.x = place.anchorMax.x = 0;
    place.sizeDelta.x = size;
    // The position is that of the pivot: with padding 10, at 20, size 100 and a pivot of 0.5 it is
    // 80. Only this axis is written, so the other keeps its values.
    place.position.x = padding.left + at + size * place.pivot.x;
  } else {
    place.anchorMin.y = place.anchorMax.y = 1;
    place.sizeDelta.y = size;
    // Y points up while `at` counts down from the upper edge, hence the minus and the inverted
    // pivot. Padding 10, at 20, size 40 and a pivot of 0.5 give -50.
    place.position.y = -(padding.top + at + size * (1 - place.pivot.y));
  }
  child.SetPlacement(place);
}

void LayoutGroup::Describe(Fields& fields) { fields("padding", padding)("align", align); }

Wish LineLayout::WishOf(const Node& child, Axis axis) const {
  const float own = Side(child.Size(), axis);
  if (!Controls(axis)) return {own, own};
  // With 0, an expanding child without contents gets just its share. Its own size would be the
  // result of the last layout: three such children of 100 in a row that narrows from 300 to 240
  // would stay at 100 instead of taking 80.
  return sixfold::WishOf(child, axis, Expands(axis) ? 0 : own);
}

Wish LineLayout::Measure(Axis axis) const {
  Wish sum;
  int count = 0;
  for (const Node* child : GetNode().Children()) {
    if (!Takes(*child)) continue;
    const Wish wish = WishOf(*child, axis);
    ++count;
    if (axis == along_)
      sum = {sum.min + wish.min, sum.preferred + wish.preferred};
    else
      sum = {std::max(sum.min, wish.min), std::max(sum.preferred, wish.preferred)};
  }
  // Spacing counts only between children: widths of 50 and 70 with spacing 10 and padding 5 on
  // both sides make 140.
  const float around = (axis == Axis::X ? padding.left + padding.right : padding.top + padding.bottom) +
                       (axis == along_ && count > 1 ? spacing * float(count - 1) : 0);
  return {sum.min + around, sum.preferred + around};
}

void LineLayout::Arrange(Axis axis) {
  struct Asked {
    Node* child;
    Wish wish;
  };
  static std::vector<Asked>& all = *new std::vector<Asked>;  // keeps its memory; nothing below arranges another group
  all.clear();
  Wish sum;
  for (Node* child : GetNode().Children()) {
    if (!Takes(*child)) continue;
    all.push_back({child, WishOf(*child, axis)});
    sum = {sum.min + all.back().wish.min, sum.preferred + all.back().wish.preferred};
  }
  if (all.empty()) return;
  const float inner = Inner(axis), free = Side(FreeBefore(align), axis);
  if (axis != along_) {
    for (const auto& [child, wish] : all) {
      // Across the line each child is sized by itself: its own size, the full inner size, or its
      // preferred size, reduced towards its minimum where that doesn't fit.
      const float size = !Controls(axis) ? wish.preferred
                         : Expands(axis) ? inner
                                         : std::clamp(inner, wish.min, wish.preferred);
      Place(*child, axis, (inner - size) * free, size);
    }
    return;
  }
  // `left` is the spare length at preferred sizes, negative if they don't fit; `gives` is what the
  // children can give up in total.
  const float left = inner - spacing * float(all.size() - 1) - sum.preferred, gives = sum.preferred - sum.min;
  const float share = Expands(axis) && left > 0 ? left / float(all.size()) : 0;
  // Each child gives up the same fraction of its own slack. With 200 for wishes of {50, 150} and
  // {100, 100}, left is -50, gives 100 and squeeze 0.5, so both become 100.
  const float squeeze = left < 0 && gives > 0 ? std::min(1.f, -left / gives) : 0;
  // Shared length leaves nothing to align. At a squeeze of 1 the rest may still be negative, and
  // the overflow is then split by the alignment.
  float at = share > 0 ? 0 : (left + gives * squeeze) * free;
  if (reversed) std::reverse(all.begin(), all.end());
  for (const auto& [child, wish] : all) {
    const float size = wish.preferred + share - (wish.preferred - wish.min) * squeeze;
    Place(*child, axis, at, size);
    at += size + spacing;
  }
}

void LineLayout::Describe(Fields& fields) {
  LayoutGroup::Describe(fields);
  fields("spacing", spacing)("childWidth", childWidth)("childHeight", childHeight);
  fields("expandWidth", expandWidth)("expandHeight", expandHeight)("reversed", reversed);
}

int GridLayout::Columns() const {
  if (columns > 0) return columns;
  // One spacing is added because n cells have only n - 1 gaps: 320 wide with cells of 100 and
  // spacing 10 gives 330 / 110 = 3. The small addition keeps a rounding error from costing a
  // column, and the lower bounds prevent a division by zero and a grid without columns.
  return std::max(1, int(std::floor((Inner(Axis::X) + spacing.x + 0.001f) / std::max(1.f, cellSize.x + spacing.x))));
}

namespace {
int CountTaken(const Node& node) {
  const auto& all = node.Children();
  return int(std::count_if(all.begin(), all.end(), [](const Node* child) { return Takes(*child); }));
}
float Cells(int count, float size, float spacing) { return count > 0 ? float(count) * (size + spacing) - spacing : 0; }
}  // namespace

Wish GridLayout::Measure(Axis axis) const {
  const int count = CountTaken(GetNode());
  if (axis == Axis::X) {
    const float around = padding.left + padding.right;
    const float wide =
        around + Cells(columns > 0 ? columns : int(std::ceil(std::sqrt(float(count)))), cellSize.x, spacing.x);
    // Without a fixed number of columns the grid prefers a square shape, 3 columns for 7 children,
    // but can shrink to a single one.
    return {columns > 0 ? wide : around + cellSize.x, wide};
  }
  // Counts columns at the present width, so the height is right only once the width is set.
  const int across = Columns();
  const float high = padding.top + padding.bottom + Cells((count + across - 1) / across, cellSize.y, spacing.y);
  return {high, high};
}

float GridLayout::FirstColumnX() const {
  // Agrees with where Arrange starts if the first row is full or keepColumns is set.
  return padding.left + (Inner(Axis::X) - Cells(Columns(), cellSize.x, spacing.x)) * FreeBefore(align).x;
}

void GridLayout::Arrange(Axis axis) {
  const int count = CountTaken(GetNode()), across = Columns();
  // A single row that isn't full is aligned by the cells it has; keepColumns reserves the empty
  // ones too. In later rows the cells stay under their columns.
  const int used = keepColumns ? across : std::min(count, across);
  const int lines = axis == Axis::X ? used : (count + across - 1) / across;
  const float size = Side(cellSize, axis), step = size + Side(spacing, axis);
  const float start = (Inner(axis) - Cells(lines, size, Side(spacing, axis))) * Side(FreeBefore(align), axis);
  int i = 0;
  for (Node* child : GetNode().Children()) {
    if (!Takes(*child)) continue;
    Place(*child, axis, start + step * float(axis == Axis::X ? i % across : i / across), size);
    // Counts placed children only, so a hidden or ignored one leaves no hole.
    ++i;
  }
}

void GridLayout::Describe(Fields& fields) {
  LayoutGroup::Describe(fields);
  fields("cellSize", cellSize)("spacing", spacing)("columns", columns)("keepColumns", keepColumns);
}

void ContentSizeFitter::Describe(Fields& fields) { fields("fitWidth", fitWidth)("fitHeight", fitHeight); }

void LayoutElement::Describe(Fields& fields) {
  fields("ignoreLayout", ignoreLayout)("preferredSize", preferredSize)("minSize", minSize);
}

}  // namespace sixfold
