#include "summon_shop/SummonSystem.h"

namespace sixfold {

bool SummonSystem::HasFreeSummonAvailable(std::string_view) { return false; }

}  // namespace sixfold
