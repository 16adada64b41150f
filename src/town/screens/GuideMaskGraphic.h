// The guide's mask: it covers its rectangle and takes every touch, except inside one rectangular hole.
#pragma once
#include <optional>

#include "engine/ui/Graphic.h"

namespace sixfold {

class GuideMaskGraphic : public CustomGraphic {
 public:
  void SetHole(Rect rect);  // in the node's local space
  void ClearHole();
  bool HasHole() const { return hole.has_value(); }
  Rect HoleRect() const { return hole.value_or(Rect()); }
  bool IsScreenPointInHole(Vec2 screenPoint) const;
  bool TakesPointer(Vec2 local) const override { return !hole || !hole->Contains(local); }

 protected:
  void BuildMesh(const Rect& rect) override;

 private:
  void RoundCorners(const Rect& cut);
  void AddRect(float xMin, float yMin, float xMax, float yMax);

  std::optional<Rect> hole;
};

}  // namespace sixfold
