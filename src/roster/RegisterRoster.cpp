/*
 * Passes the roster's screen and cell classes to RegisterClasses, grouped roughly by the panel
 * they belong to.
 */
#include "roster/RegisterRoster.h"

#include "roster/screens/CelBatchRelease.h"
#include "roster/screens/CelCharacter.h"
#include "roster/screens/CelFilter.h"
#include "roster/screens/CelSkin.h"
#include "roster/screens/CharacterBackdrop.h"
#include "roster/screens/CharacterPlates.h"
#include "roster/screens/CharacterWheel.h"
#include "roster/screens/FilterButton.h"
#include "roster/screens/PnlBatchRelease.h"
#include "roster/screens/PnlCharacter.h"
#include "roster/screens/PnlFusion.h"
#include "roster/screens/PnlRank.h"
#include "roster/screens/PnlSkin.h"
#include "roster/screens/PnlWarehouse.h"
#include "roster/screens/RankCeremony.h"
#include "roster/screens/SkinPortrait.h"

namespace sixfold {

// A new roster component has to be added to one of these lists to be registered with the others.
// AltarSlot and CelFusionServant have no include of their own here; their definitions come in
// through the headers above.
void RegisterRosterClasses() {
  RegisterClasses<CelCharacter, CelFilter, FilterButton, CharacterWheel, NamePlate, StatusPlate>();
  RegisterClasses<PnlCharacter, CharacterBackdrop, SkinPortrait, PnlSkin, CelSkin>();
  RegisterClasses<PnlRank, RankCeremony>();
  RegisterClasses<PnlFusion, AltarSlot, CelFusionServant>();
  RegisterClasses<PnlBatchRelease, CelBatchRelease, PnlWarehouse>();
}

}  // namespace sixfold
