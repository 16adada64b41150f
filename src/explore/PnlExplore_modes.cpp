/*
 * Decides when formation and quitting become available: both open together, once the player's
 * highest cleared level is above 0. The target selection calls here have no effect.
 */
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "explore/PnlExplore.h"

namespace sixfold {

void PnlExplore::BeginSelectTarget(Picked, std::function<void()>) {}
void PnlExplore::EndSelectTarget() {}
std::optional<Vec2> PnlExplore::TryGetMemberCellPosition(std::string_view) const { return {}; }
void PnlExplore::PlayItemEffect(std::string_view, const std::string&) {}

bool PnlExplore::IsFormationUnlocked() { return IsQuitUnlocked(); }
bool PnlExplore::IsQuitUnlocked() { return DataManager::GetPlayerData().HighestClearedLevel() > 0; }

}  // namespace sixfold
