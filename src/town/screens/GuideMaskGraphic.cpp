/*
 * Draws a rectangle in one colour with an optional hole: up to four bars around it, and small fans
 * that round its corners. SetHole and ClearHole store the hole and ask for a rebuild only if it
 * has changed; BuildMesh then works from what is stored.
 */
#include "town/screens/GuideMaskGraphic.h"

#include <cmath>
#include <numbers>

#include "engine/ui/Canvas.h"

namespace sixfold {

void GuideMaskGraphic::SetHole(Rect rect) {
  if (std::exchange(hole, rect) != rect) Rebuild();
}

void GuideMaskGraphic::ClearHole() {
  if (std::exchange(hole, std::nullopt)) Rebuild();
}

bool GuideMaskGraphic::IsScreenPointInHole(Vec2 screenPoint) const {
  // Uses the mask's own pointer test, so the two cannot disagree.
  return !TakesPointer(Screen::ToLocal(GetNode(), screenPoint));
}

void GuideMaskGraphic::BuildMesh(const Rect& rect) {
  if (!hole) return AddRect(rect.x, rect.y, rect.Right(), rect.Top());
  // Clamped to the mask, since a hole may reach past its edge. With a mask from 0 to 100 and a
  // hole from -20 to 30, left is 0 and right 30; the left bar has no width and AddRect drops it.
  const float left = std::clamp(hole->x, rect.x, rect.Right()), right = std::clamp(hole->Right(), rect.x, rect.Right());
  const float bottom = std::clamp(hole->y, rect.y, rect.Top()), top = std::clamp(hole->Top(), rect.y, rect.Top());
  // The side bars take the full height, so the other two only span the hole's width and nothing
  // overlaps.
  AddRect(rect.x, rect.y, left, rect.Top());
  AddRect(right, rect.y, rect.Right(), rect.Top());
  AddRect(left, top, right, rect.Top());
  AddRect(left, rect.y, right, bottom);
  RoundCorners({left, bottom, right - left, top - bottom});
}

// Or the corners of a bright panel would stick out of the round frame that glows around the hole.
void GuideMaskGraphic::RoundCorners(const Rect& cut) {
  constexpr float kRadius = 34;
  constexpr int kSteps = 6;
  // At most half the shorter side, or the arcs would cross: a hole of 40 by 100 gets 20.
  const float radius = std::min({kRadius, cut.width / 2, cut.height / 2});
  for (const Vec2 side : {Vec2{-1, -1}, {-1, 1}, {1, -1}, {1, 1}}) {
    const Vec2 corner = cut.Center() + Vec2{side.x * cut.width, side.y * cut.height} / 2;
    const auto onArc = [&](int step) {
      const float angle = float(step) / kSteps * std::numbers::pi_v<float> / 2;
      return corner + Vec2{side.x * (std::cos(angle) - 1), side.y * (std::sin(angle) - 1)} * radius;
    };
    // Each quad uses the corner twice and so is a triangle; six steps of 15 degrees fill the space
    // between corner and arc.
    for (int step = 0; step < kSteps; ++step) AddQuad(corner, onArc(step), onArc(step + 1), corner, GetColor());
  }
}

void GuideMaskGraphic::AddRect(float xMin, float yMin, float xMax, float yMax) {
  if (xMax > xMin && yMax > yMin) AddQuad({xMin, yMin}, {xMin, yMax}, {xMax, yMax}, {xMax, yMin}, GetColor());
}

}  // namespace sixfold
