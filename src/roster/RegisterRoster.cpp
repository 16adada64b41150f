#include "roster/RegisterRoster.h"

#include "roster/screens/CelCharacter.h"
#include "roster/screens/CelFilter.h"
#include "roster/screens/FilterButton.h"

namespace sixfold {

void RegisterRosterClasses() { RegisterClasses<CelCharacter, CelFilter, FilterButton>(); }

}  // namespace sixfold
