/*
 * Turns the content's place in the scroll view into a fractional cell index and, once no touch is
 * held and the content is slow, moves it to the nearest cell. LayOut and Place arrange things so
 * that a cell is centred when the content has moved by its index times the spacing, and Position,
 * Focus and SnapTo rely on that relation. Update starts the snaps; SnapTo records the selection
 * and fires the signal.
 */
#include "shell/ui/SnapWheel.h"

#include <algorithm>

namespace sixfold {

void SnapWheel::Describe(Fields& fields) {
  fields("spacing", spacing)("snapVelocityThreshold", snapVelocityThreshold);
  fields("snapDuration", snapDuration)("alignEpsilon", alignEpsilon);
}

void SnapWheel::SetCount(int newCount) {
  snap.Kill();
  count = std::max(0, newCount);
  // With the selection forgotten, the next SnapTo fires even for the index chosen before.
  selectedIndex = -1;
}

void SnapWheel::LayOut(int newCount, Vec2 newCellSize) {
  SetCount(newCount);
  cellSize = newCellSize;
  const ScrollView* view = Scroll();
  const Vec2 room = view->Viewport()->Size();
  const float cellLength = view->vertical ? cellSize.y : cellSize.x;
  // A view 500 long with cells of 100 gets margins of 200. Three cells at spacing 150 then make
  // 400 + 100 + 300 = 800, which leaves 300 to scroll: exactly two steps.
  margin = std::max(0.f, ((view->vertical ? room.y : room.x) - cellLength) / 2);
  const float length = 2 * margin + (count > 0 ? cellLength + spacing * float(count - 1) : 0);
  view->Content()->SetSize(view->vertical ? Vec2{cellSize.x, length} : Vec2{length, cellSize.y});
}

void SnapWheel::Place(Node& cell, int index) const {
  const bool vertical = Scroll()->vertical;
  const Vec2 anchor = vertical ? Vec2{0.5f, 1} : Vec2{0, 0.5f};
  const float along = margin + (vertical ? cellSize.y : cellSize.x) / 2 + spacing * float(index);
  cell.SetAnchors(anchor, anchor);
  cell.SetSize(cellSize);
  cell.SetAnchoredPosition(vertical ? Vec2{0, -along} : Vec2{along, 0});
}

float SnapWheel::Focus(int index) const {
  const float near = std::clamp(1 - std::abs(Position() - float(index)), 0.f, 1.f);
  // Smoothstep: a cell half a step from the middle gets 0.5, one a quarter step away about 0.84.
  return near * near * (3 - 2 * near);
}

// Content moves up and to the left as the wheel goes on.
float SnapWheel::Position() const {
  const ScrollView* scrollView = Scroll();
  if (!scrollView) return 0;
  const Vec2 at = scrollView->Position();
  return (scrollView->vertical ? at.y : -at.x) / spacing;
}

void SnapWheel::SnapTo(int index, bool immediate) {
  ScrollView* scrollView = Scroll();
  if (!scrollView || count == 0) return;
  index = std::clamp(index, 0, count - 1);
  // Leftover momentum would carry the content past the target.
  scrollView->StopMovement();
  snap.Kill();
  const bool vertical = scrollView->vertical;
  const float place = spacing * float(index) * (vertical ? 1.f : -1.f);
  Node* content = scrollView->Content();
  if (immediate) {
    const Vec2 at = scrollView->Position();
    scrollView->SetPosition(vertical ? Vec2{at.x, place} : Vec2{place, at.y});
  } else {
    snap = (vertical ? Tweens::MoveY(content, place, snapDuration) : Tweens::MoveX(content, place, snapDuration))
               .SetEase(Ease::OutCubic);
  }
  // The index is stored before the signal fires, so listeners already read the new one from
  // Selected(). Snapping back to the same cell fires nothing.
  if (std::exchange(selectedIndex, index) != index) selected.Fire(index);
}

void SnapWheel::Update() {
  const ScrollView* scrollView = Scroll();
  if (!scrollView || count == 0) return;
  if (Input::Held()) return snap.Kill();
  if (snap.Active() || scrollView->Velocity().Length() > snapVelocityThreshold) return;
  const float position = Position();
  const int nearest = std::clamp(RoundToInt(position), 0, count - 1);
  // The tolerance, in content units, keeps tiny rounding errors from starting a new snap in every
  // frame.
  if (nearest != selectedIndex || std::abs(position - float(nearest)) * spacing > alignEpsilon) SnapTo(nearest);
}

void SnapWheel::OnDisable() { snap.Kill(); }

}  // namespace sixfold
