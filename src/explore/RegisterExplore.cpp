/*
 * Passes the exploration's classes to RegisterClasses: scene, map and cards first, then the reward
 * chest, then level selection, results and bag. The types are template arguments, so a class added
 * to a list also needs its header among the includes.
 */
#include "explore/RegisterExplore.h"

#include "explore/screens/CelExplore.h"
#include "explore/screens/CelItem.h"
#include "explore/screens/CelLevel.h"
#include "explore/screens/CelMapCard.h"
#include "explore/screens/CelMiniMap.h"
#include "explore/screens/ExploreMapCardLayout.h"
#include "explore/screens/ExploreMinimap.h"
#include "explore/screens/ExploreScene.h"
#include "explore/screens/FormationHint.h"
#include "explore/screens/PnlBag.h"
#include "explore/screens/PnlExplore.h"
#include "explore/screens/PnlLevelSelect.h"
#include "explore/screens/PnlResult.h"
#include "explore/screens/PnlResultIdle.h"
#include "explore/screens/RewardChest.h"

namespace sixfold {

void RegisterExploreClasses() {
  RegisterClasses<ExploreScene, PnlExplore, CelExplore, ExploreMapCardLayout, CelMapCard, ExploreMinimap, CelMiniMap>();
  RegisterClasses<RewardChest>();
  RegisterClasses<PnlLevelSelect, CelLevel, PnlResult, PnlResultIdle, PnlBag, CelItem, FormationHint>();
}

}  // namespace sixfold
