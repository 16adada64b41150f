/*
 * Names the concrete panel type for each function and passes it to OpenWith without arguments, so
 * the panels' headers are needed here while callers deal with OpenedPanel alone.
 */
#include "challenges/screens/ChallengePanels.h"

#include "challenges/screens/PnlAdventureRank.h"
#include "challenges/screens/PnlArena.h"
#include "challenges/screens/PnlBounty.h"
#include "challenges/screens/PnlTrial.h"
#include "shell/ui/OpenWith.h"

namespace sixfold {

OpenedPanel ChallengePanels::AdventureRank() { return OpenWith<PnlAdventureRank>(); }
OpenedPanel ChallengePanels::Bounty() { return OpenWith<PnlBounty>(); }
OpenedPanel ChallengePanels::Arena() { return OpenWith<PnlArena>(); }
OpenedPanel ChallengePanels::Trial() { return OpenWith<PnlTrial>(); }

}  // namespace sixfold
