/*
 * Accepts a colour, an overlay and hiding, and changes nothing.
 */
#include "explore/CelMiniMap.h"

namespace sixfold {

void CelMiniMap::SetColor(Color) {}
void CelMiniMap::SetOverlay(CellOverlay) {}
void CelMiniMap::Hide() {}

}  // namespace sixfold
