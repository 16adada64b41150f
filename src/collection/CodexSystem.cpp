#include "collection/CodexSystem.h"

#include "data/DataManager.h"
#include "data/PlayerData.h"

namespace sixfold {

void CodexSystem::RecordBattle(const std::vector<std::shared_ptr<CharacterData>>&) {}
void CodexSystem::RecordCapture(std::string_view characterId) {
  DataManager::GetPlayerData().AddCodexCaptureCount(characterId, 1);
}
void CodexSystem::RecordMaxRank(std::string_view characterId, int rank) {
  if (rank > 0) DataManager::GetPlayerData().UpdateCodexMaxRank(characterId, rank);
}
bool CodexSystem::HasAnyClaimable() { return false; }

}  // namespace sixfold
