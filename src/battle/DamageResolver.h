#pragma once
#include "battle/DamageInfo.h"

namespace sixfold {

// The damage formula. It may use up a damage block and show the tips of trinkets and gem sets; nothing else changes.
class DamageResolver {
 public:
  static DamageResult Resolve(const DamageInfo& info);
};

}  // namespace sixfold
