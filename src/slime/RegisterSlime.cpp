#include "slime/RegisterSlime.h"

#include "slime/screens/CelSlimeEnhance.h"
#include "slime/screens/CelSlimeSkill.h"
#include "slime/screens/PnlSlimeCharacter.h"
#include "slime/screens/PnlSlimeClonePicker.h"
#include "slime/screens/PnlSlimeEnhance.h"
#include "slime/screens/PnlSlimeLevelUp.h"

namespace sixfold {

void RegisterSlimeClasses() {
  RegisterClasses<PnlSlimeLevelUp>();
  RegisterClasses<PnlSlimeCharacter, CelSlimeSkill, PnlSlimeEnhance, CelSlimeEnhance, PnlSlimeClonePicker>();
}

}  // namespace sixfold
