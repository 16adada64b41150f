#include "roster/SkinSystem.h"

#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"

namespace sixfold {

const CharacterSkinConfig* SkinSystem::GetSelected(std::string_view characterId) {
  return ConfigManager::GetCharacterSkinConfig(characterId,
                                               DataManager::GetPlayerData().GetSelectedSkinId(characterId));
}

void SkinSystem::SetSelected(std::string_view characterId, std::string_view skinId) {
  DataManager::GetPlayerData().SetSelectedSkinId(characterId, skinId);
}

bool SkinSystem::HasAnyNewSkinRedDot() { return false; }

}  // namespace sixfold
