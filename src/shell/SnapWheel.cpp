/*
 * Makes a scroll view settle on one of a row of evenly spaced items. Update waits until the finger
 * is up and the scrolling has slowed, then SnapTo moves the content to the nearest item and fires
 * `selected` if the choice has changed.
 */
#include "shell/SnapWheel.h"

#include <algorithm>

namespace sixfold {

void SnapWheel::Describe(Fields& fields) {
  fields("spacing", spacing)("snapVelocityThreshold", snapVelocityThreshold);
  fields("snapDuration", snapDuration)("alignEpsilon", alignEpsilon);
}

void SnapWheel::SetCount(int newCount) {
  snap.Kill();
  count = std::max(0, newCount);
  // No index equals -1, so the next snap reports its item even if the number is the same as
  // before.
  selectedIndex = -1;
}

// Content moves up and to the left as the wheel goes on.
float SnapWheel::Position() const {
  const ScrollView* scrollView = Scroll();
  if (!scrollView) return 0;
  const Vec2 at = scrollView->Position();
  // With a spacing of 100, horizontal content at x = -230 gives 2.3.
  return (scrollView->vertical ? at.y : -at.x) / spacing;
}

void SnapWheel::SnapTo(int index, bool immediate) {
  ScrollView* scrollView = Scroll();
  if (!scrollView || count == 0) return;
  index = std::clamp(index, 0, count - 1);
  scrollView->StopMovement();
  snap.Kill();
  const bool vertical = scrollView->vertical;
  // The inverse of Position(): index 2 at a spacing of 100 is y = 200 or x = -200.
  const float place = spacing * float(index) * (vertical ? 1.f : -1.f);
  Node* content = scrollView->Content();
  if (immediate) {
    const Vec2 at = scrollView->Position();
    scrollView->SetPosition(vertical ? Vec2{at.x, place} : Vec2{place, at.y});
  } else {
    snap = (vertical ? Tweens::MoveY(content, place, snapDuration) : Tweens::MoveX(content, place, snapDuration))
               .SetEase(Ease::OutCubic);
  }
  // Listeners hear of the choice when the movement starts, not when it ends.
  if (std::exchange(selectedIndex, index) != index) selected.Fire(index);
}

void SnapWheel::Update() {
  const ScrollView* scrollView = Scroll();
  if (!scrollView || count == 0) return;
  if (Input::Held()) return snap.Kill();
  if (snap.Active() || scrollView->Velocity().Length() > snapVelocityThreshold) return;
  const float position = Position();
  const int nearest = std::clamp(RoundToInt(position), 0, count - 1);
  // The distance is compared in content units: 2.3 at a spacing of 100 is 30 away from item 2.
  if (nearest != selectedIndex || std::abs(position - float(nearest)) * spacing > alignEpsilon) SnapTo(nearest);
}

void SnapWheel::OnDisable() { snap.Kill(); }

}  // namespace sixfold
