#pragma once
#include <optional>

#include "data/GridPos.h"
#include "data/configs/ExploreMapData.h"

namespace sixfold {

// Where a step led, or would have led.
struct ExploreStepResult {
  GridPos Target;
  std::optional<ExploreTileData> TileData;  // a copy, so it outlives the map; empty if out of bounds
  bool ShouldTrigger = false;               // the step is pending until its tile is settled
  ExploreTileType TileType() const { return TileData ? TileData->type : ExploreTileType::Empty; }
};

}  // namespace sixfold
