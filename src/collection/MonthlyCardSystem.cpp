#include "collection/MonthlyCardSystem.h"

namespace sixfold {

Task<> MonthlyCardSystem::TryClaimDaily() { co_return; }

}  // namespace sixfold
