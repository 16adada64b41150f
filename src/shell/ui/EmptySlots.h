// Beside a GridLayout: draws its sprite in the places that no cell takes, to the end of the last row, and in as many
// whole rows as the parent (a scroll view) has room for. It makes no nodes, so the grid's children are only its cells.
#pragma once
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"

namespace sixfold {

class EmptySlots : public Image {
 public:
  std::vector<Rect> Places() const;  // in the node's local space

  void Draw(Painter& painter, const DrawnAt& at) override;
  Rect Extent(const Rect& rect) override;
  bool TakesPointer(Vec2) const override { return false; }
  float PreferredWidth() const override { return 0; }
  float PreferredHeight() const override { return 0; }
  void Describe(Fields& fields) override;

 private:
  template <class Visit>
  void ForEachPlace(Visit visit) const;
  Padding inset;            // of the sprite within a cell
  bool underCells = false;  // also in the taken places, for cells that appear one by one
};

}  // namespace sixfold
