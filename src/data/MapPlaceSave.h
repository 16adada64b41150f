#pragma once
#include <optional>

#include "data/GridPos.h"
#include "data/configs/ExploreMapData.h"

namespace sixfold {

// Stores a run's map and position. ExploreSave and SlimeRunSave use the same member names for them.
template <class Save>
void StoreMapPlace(Save& save, const std::optional<ExploreMapData>& map, GridPos playerPos,
                   const std::optional<GridPos>& pendingStep, const std::optional<GridPos>& pendingStepFrom) {
  save.hasMap = map.has_value();
  if (map) save.map = *map;
  save.playerX = playerPos.x;
  save.playerY = playerPos.y;
  const GridPos pending = pendingStep.value_or(GridPos{}), from = pendingStepFrom.value_or(GridPos{});
  save.hasPending = pendingStep.has_value();
  save.pendingX = pending.x;
  save.pendingY = pending.y;
  save.hasPendingFrom = pendingStepFrom.has_value();
  save.pendingFromX = from.x;
  save.pendingFromY = from.y;
}

}  // namespace sixfold
