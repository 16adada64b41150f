// The save file's document.
#pragma once
#include "data/saves/ExploreSave.h"
#include "data/saves/PlayerSave.h"
#include "data/saves/SlimeAdventureSave.h"

namespace sixfold {

struct GameSave {
  int version = 2;
  std::string sceneId;  // the scene to resume in
  PlayerSave player;
  ExploreSave explore;
  SlimeAdventureSave slimeAdventure;
  SIXFOLD_RECORD(version, sceneId, player, explore, slimeAdventure)
};

}  // namespace sixfold
