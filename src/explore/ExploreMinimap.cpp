/*
 * Render takes the run's data and returns without drawing.
 */
#include "explore/ExploreMinimap.h"

namespace sixfold {

void ExploreMinimap::Render(ExploreData&) {}

}  // namespace sixfold
