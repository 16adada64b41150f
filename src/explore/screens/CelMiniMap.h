#pragma once
#include "engine/ui/Graphic.h"

namespace sixfold {

// One square of the minimap.
class CelMiniMap : public Component {
 public:
  enum class CellOverlay { None, Triggered, Blocked };
  void SetColor(Color color);  // and shows it
  void SetOverlay(CellOverlay overlay);
  void Hide();
  void Describe(Fields& fields) override;

 private:
  Ref<Image> imgCell;
  Ref<Node> iconCheck, iconCross;
};

}  // namespace sixfold
