#include "data/PlayerData.h"
#include "data/saves/PlayerSave.h"

namespace sixfold {

PlayerSave PlayerData::ToSnapshot() const { return {}; }
void PlayerData::LoadSnapshot(const PlayerSave&) {}

}  // namespace sixfold
