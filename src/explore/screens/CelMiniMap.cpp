/*
 * Colours one square and lays at most one of two marks over it. Hiding disables the square's image
 * and clears the marks; setting a colour enables the image again.
 */
#include "explore/screens/CelMiniMap.h"

namespace sixfold {

void CelMiniMap::Describe(Fields& fields) {
  fields("imgCell", imgCell, ".")("iconCheck", iconCheck)("iconCross", iconCross);
}

void CelMiniMap::SetColor(Color color) {
  imgCell->SetEnabled(true);
  imgCell->SetColor(color);
}

void CelMiniMap::SetOverlay(CellOverlay overlay) {
  iconCheck->SetActive(overlay == CellOverlay::Triggered);
  iconCross->SetActive(overlay == CellOverlay::Blocked);
}

void CelMiniMap::Hide() {
  imgCell->SetEnabled(false);
  SetOverlay(CellOverlay::None);
}

}  // namespace sixfold
