#pragma once
#include "data/configs/Config.h"
#include "data/configs/ExploreMapData.h"

namespace sixfold {

// A level of exploration.
struct LevelConfig : Config {
  std::string levelId = "0";  // a trailing "N" marks the night variant
  std::string regionId;
  CoreType coreType = CoreType::CrimsonEye;  // what its boss yields
  int clearGold = 100;                       // for the boss, and for each sweep
  bool showGuide = true;
  std::optional<ExploreMapData> map;
  SIXFOLD_CONFIG((levelId, LevelId), (regionId, RegionId), (coreType, GetCoreType), (clearGold, ClearGold),
                 (showGuide, ShowGuide), (map))

  const ExploreMapData* Map() const { return map ? &*map : nullptr; }
  // Each run plays on its own copy.
  std::optional<ExploreMapData> CloneMap() const { return map ? std::optional(map->Clone()) : std::nullopt; }
};

}  // namespace sixfold
