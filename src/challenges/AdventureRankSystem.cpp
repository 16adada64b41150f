#include "challenges/AdventureRankSystem.h"

#include "data/DataManager.h"
#include "data/PlayerData.h"

namespace sixfold {

int AdventureRankSystem::CurrentRank() { return DataManager::GetPlayerData().AdventureRank(); }
bool AdventureRankSystem::HasClaimable() { return false; }

}  // namespace sixfold
