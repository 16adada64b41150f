/*
 * Accepts a tile and a fog flag, and changes nothing.
 */
#include "explore/CelMapCard.h"

namespace sixfold {

void CelMapCard::SetTile(const ExploreTileData*, bool) {}

}  // namespace sixfold
