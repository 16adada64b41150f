#include "challenges/screens/ChallengePanels.h"

namespace sixfold {

OpenedPanel ChallengePanels::AdventureRank() { return UnbuiltPanel(); }

OpenedPanel ChallengePanels::Bounty() { return UnbuiltPanel(); }

OpenedPanel ChallengePanels::Arena() { return UnbuiltPanel(); }

OpenedPanel ChallengePanels::Trial() { return UnbuiltPanel(); }

}  // namespace sixfold
