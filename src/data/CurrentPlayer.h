// A short name for the player's record, for files that use it on every other line.
#pragma once
#include "data/DataManager.h"
#include "data/PlayerData.h"

namespace sixfold {

inline PlayerData& Player() { return DataManager::GetPlayerData(); }

}  // namespace sixfold
