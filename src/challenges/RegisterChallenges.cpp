/*
 * Registers the classes of the challenge screens and attaches the listener that turns promotions
 * in rank into privileges, so it has to run before a promotion can count.
 */
#include "challenges/RegisterChallenges.h"

#include "challenges/RankPrivileges.h"
#include "challenges/screens/CelBounty.h"
#include "challenges/screens/CelLordSelect.h"
#include "challenges/screens/PnlAdventureRank.h"
#include "challenges/screens/PnlArena.h"
#include "challenges/screens/PnlBounty.h"
#include "challenges/screens/PnlLordSelect.h"
#include "challenges/screens/PnlTrial.h"

namespace sixfold {

void RegisterChallengesClasses() {
  RegisterClasses<PnlAdventureRank, PnlBounty, CelBounty, PnlArena, PnlLordSelect, CelLordSelect, PnlTrial>();
  RankPrivileges::Listen();
}

}  // namespace sixfold
