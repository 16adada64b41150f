/*
 * Finds the places of a grid that get a sprite and passes each one as a rectangle to a visitor,
 * which collects it for Places or paints it in Draw. Both share one calculation, so they cannot
 * disagree. Nothing is visited without a grid, a parent or a positive cell size.
 */
#include "shell/ui/EmptySlots.h"

namespace sixfold {

void EmptySlots::Describe(Fields& fields) {
  Image::Describe(fields);
  fields("inset", inset)("underCells", underCells);
}

template <class Visit>
void EmptySlots::ForEachPlace(Visit visit) const {
  const Node& node = GetNode();
  const auto* grid = node.Get<GridLayout>();
  if (!grid || !node.Parent() || grid->cellSize.x <= 0 || grid->cellSize.y <= 0) return;
  const Vec2 pitch = grid->cellSize + grid->spacing;
  const Rect rect = node.LocalRect();
  const Vec2 origin{rect.x + grid->FirstColumnX(), rect.Top() - grid->padding.top};
  const int columns = grid->Columns();

  // A VirtualGridList turns the layout off and keeps only the cells in sight: the last one is found by its place.
  int taken = 0;
  for (const Node* cell : node.Children()) {
    if (!cell->Active() || cell->Destroyed()) continue;
    const Vec2 middle = cell->LocalPosition() + cell->LocalRect().Center();
    // The casts cut the distance from the upper left corner down to whole rows and columns. With a
    // pitch of 100 and 4 columns, a middle 250 to the right and 150 down gives 1 * 4 + 2 = 6.
    const int index = int((origin.y - middle.y) / pitch.y) * columns + int((middle.x - origin.x) / pitch.x);
    taken = grid->Enabled() ? taken + 1 : std::max(taken, index + 1);
  }
  // The last row needs no spacing below it, so one is added: cells of 100 with a spacing of 10 in
  // a height of 320 give 330 / 110 = 3 rows.
  const float room = node.Parent()->Size().y - grid->padding.top + grid->spacing.y;
  const int rows = std::max(int(room / pitch.y), (taken + columns - 1) / columns);
  const Vec2 size = grid->cellSize - Vec2{inset.left + inset.right, inset.top + inset.bottom};
  for (int i = underCells ? 0 : taken; i < rows * columns; ++i) {
    const Vec2 upperLeft = origin + Vec2{pitch.x * float(i % columns), -pitch.y * float(i / columns)};
    visit(Rect{upperLeft.x + inset.left, upperLeft.y - inset.top - size.y, size.x, size.y});
  }
}

std::vector<Rect> EmptySlots::Places() const {
  std::vector<Rect> places;
  ForEachPlace([&](Rect place) { places.push_back(place); });
  return places;
}

void EmptySlots::Draw(Painter& painter, const DrawnAt& at) {
  ForEachPlace([&](Rect place) { Image::Draw(painter, {at.toCanvas, place, at.alpha, at.moving}); });
}

Rect EmptySlots::Extent(const Rect& rect) {
  // Places can lie below the node's own rectangle, so the extent grows downwards from the same top
  // to at least the parent's height.
  const float height = std::max(rect.height, GetNode().Parent() ? GetNode().Parent()->Size().y : 0);
  return {rect.x, rect.Top() - height, rect.width, height};
}

}  // namespace sixfold
