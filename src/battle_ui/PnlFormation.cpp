#include "battle_ui/PnlFormation.h"

namespace sixfold {

Task<> PnlFormation::OpenWithContext(FormationKey) { co_return; }
Task<> PnlFormation::OpenForSlimeAdventure(bool, std::function<void()>) { co_return; }
bool PnlFormation::IsSlimeAdventureContextOpen() { return false; }

}  // namespace sixfold
