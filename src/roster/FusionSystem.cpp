#include "roster/FusionSystem.h"

#include <algorithm>

#include "data/ConfigManager.h"
#include "data/Servant.h"
#include "data/configs/CharacterConfig.h"

namespace sixfold {

int FusionSystem::GetAptitudeSum(const Servant* servant) {
  int sum = 0;
  if (servant)
    for (const AttributeKey key : kPrimaryKeys) sum = AddSaturated(sum, servant->GetAptitude(key));
  return sum;
}

int FusionSystem::GetConfigAptitude(std::string_view characterId, AttributeKey key) {
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(characterId);
  return config && config->Aptitude() ? config->Aptitude()->Get(key) : 0;
}

bool FusionSystem::IsHybrid(const Servant* servant) { return servant && servant->characterId == "Hybrid"; }

bool FusionSystem::IsUndeveloped(const Servant* servant) {
  if (!servant || servant->StoredRank() != 0 || servant->DevouredCount() > 0) return false;
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(servant->characterId);
  const auto isInitial = [&](AttributeKey key) {
    return servant->GetAptitude(key) == GetConfigAptitude(servant->characterId, key);
  };
  return config && std::ranges::all_of(kPrimaryKeys, isInitial) && servant->skillIds == config->SkillIds();
}

}  // namespace sixfold
