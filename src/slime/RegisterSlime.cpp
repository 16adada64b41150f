/*
 * Passes the slime adventure's panels and cells to RegisterClasses as template arguments, which is
 * why the header of each one is included here.
 */
#include "slime/RegisterSlime.h"

#include "slime/screens/CelSlimeAchievement.h"
#include "slime/screens/CelSlimeEnhance.h"
#include "slime/screens/CelSlimeShopItem.h"
#include "slime/screens/CelSlimeSkill.h"
#include "slime/screens/PnlActivitySlime.h"
#include "slime/screens/PnlSlimeCharacter.h"
#include "slime/screens/PnlSlimeClonePicker.h"
#include "slime/screens/PnlSlimeEnhance.h"
#include "slime/screens/PnlSlimeLevelUp.h"
#include "slime/screens/PnlSlimeReward.h"
#include "slime/screens/PnlSlimeShowdown.h"
#include "slime/screens/PnlSlimeTrial.h"

namespace sixfold {

// A further panel or cell needs two changes here: its include above and its name in one of these
// lists.
void RegisterSlimeClasses() {
  RegisterClasses<PnlSlimeCharacter, CelSlimeSkill, PnlSlimeEnhance, CelSlimeEnhance, PnlSlimeClonePicker>();
  RegisterClasses<PnlActivitySlime, PnlSlimeTrial, PnlSlimeShowdown>();
  RegisterClasses<PnlSlimeReward, CelSlimeAchievement, CelSlimeShopItem>();
  RegisterClasses<PnlSlimeLevelUp>();
}

}  // namespace sixfold
