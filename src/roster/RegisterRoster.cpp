#include "roster/RegisterRoster.h"

#include "roster/CelCharacter.h"
#include "roster/CelFilter.h"

namespace sixfold {

void RegisterRosterClasses() { RegisterClasses<CelCharacter, CelFilter>(); }

}  // namespace sixfold
