/*
 * Tells the engine which component classes the town uses, the prologue panels included, by listing
 * them as type arguments to RegisterClasses. A call to RegisterTownClasses does it all.
 */
#include "town/RegisterTown.h"

#include "shell/ui/GuideTarget.h"
#include "town/screens/CelDialogueChoice.h"
#include "town/screens/PnlDialogue.h"
#include "town/screens/PnlGuide.h"
#include "town/screens/PnlPrologue.h"
#include "town/screens/PnlPrologueStory.h"
#include "town/screens/PnlTown.h"
#include "town/screens/TownScene.h"

namespace sixfold {

void RegisterTownClasses() {
  RegisterClasses<TownScene, PnlTown, PnlDialogue, CelDialogueChoice, PnlGuide, GuideMaskGraphic, GuideTarget>();
  RegisterClasses<PnlPrologue, PnlPrologueStory>();
}

}  // namespace sixfold
