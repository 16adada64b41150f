/*
 * Lists the servants marked dead and revives one for gold, at a price set by its level.
 */
#include "collection/TombSystem.h"

#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/Servant.h"

namespace sixfold {

std::vector<std::shared_ptr<Servant>> TombSystem::GetFallen() {
  std::vector<std::shared_ptr<Servant>> fallen;
  std::ranges::copy_if(DataManager::GetPlayerData().GetAllServants(), std::back_inserter(fallen), &Servant::dead);
  return fallen;
}

bool TombSystem::TryRevive(Servant& servant) {
  // Death is tested first, because SpendGold takes the gold as it answers; a living servant costs
  // nothing.
  if (!servant.Dead() || !DataManager::GetPlayerData().SpendGold(PlayerData::GetReviveCost(servant.Level())))
    return false;
  servant.SetDead(false);
  SaveManager::MarkDirty();
  return true;
}

}  // namespace sixfold
