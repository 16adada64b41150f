#include "town/screens/GuideMaskGraphic.h"

#include "engine/ui/Canvas.h"

namespace sixfold {

void GuideMaskGraphic::SetHole(Rect rect) {
  if (std::exchange(hole, rect) != rect) Rebuild();
}

void GuideMaskGraphic::ClearHole() {
  if (std::exchange(hole, std::nullopt)) Rebuild();
}

bool GuideMaskGraphic::IsScreenPointInHole(Vec2 screenPoint) const {
  return !TakesPointer(Screen::ToLocal(GetNode(), screenPoint));
}

void GuideMaskGraphic::BuildMesh(const Rect& rect) {
  if (!hole) return AddRect(rect.x, rect.y, rect.Right(), rect.Top());
  const float left = std::clamp(hole->x, rect.x, rect.Right()), right = std::clamp(hole->Right(), rect.x, rect.Right());
  const float bottom = std::clamp(hole->y, rect.y, rect.Top()), top = std::clamp(hole->Top(), rect.y, rect.Top());
  AddRect(rect.x, rect.y, left, rect.Top());
  AddRect(right, rect.y, rect.Right(), rect.Top());
  AddRect(left, top, right, rect.Top());
  AddRect(left, rect.y, right, bottom);
}

void GuideMaskGraphic::AddRect(float xMin, float yMin, float xMax, float yMax) {
  if (xMax > xMin && yMax > yMin) AddQuad({xMin, yMin}, {xMin, yMax}, {xMax, yMax}, {xMax, yMin}, GetColor());
}

}  // namespace sixfold
