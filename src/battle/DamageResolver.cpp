#include "battle/DamageResolver.h"

#include <algorithm>

namespace sixfold {

DamageResult DamageResolver::Resolve(const DamageInfo& info) { return {.FinalDamage = std::max(1, info.BaseDamage)}; }

}  // namespace sixfold
