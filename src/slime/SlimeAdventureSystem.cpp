#include "slime/SlimeAdventureSystem.h"

namespace sixfold {

void SlimeAdventureSystem::SyncRunFromLiveState() {}

}  // namespace sixfold
