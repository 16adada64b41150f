#include "explore/RegisterExplore.h"

#include "explore/CelExplore.h"
#include "explore/CelItem.h"
#include "explore/CelLevel.h"
#include "explore/CelMapCard.h"
#include "explore/CelMiniMap.h"
#include "explore/ExploreMapCardLayout.h"
#include "explore/ExploreMinimap.h"
#include "explore/ExploreScene.h"
#include "explore/PnlBag.h"
#include "explore/PnlExplore.h"
#include "explore/PnlLevelSelect.h"
#include "explore/PnlResult.h"
#include "explore/PnlResultIdle.h"
#include "explore/RewardChest.h"

namespace sixfold {

void RegisterExploreClasses() {
  RegisterClasses<ExploreScene, PnlExplore, CelExplore, ExploreMapCardLayout, CelMapCard, ExploreMinimap, CelMiniMap>();
  RegisterClasses<RewardChest>();
  RegisterClasses<PnlLevelSelect, CelLevel, PnlResult, PnlResultIdle, PnlBag, CelItem>();
}

}  // namespace sixfold
