#pragma once
#include "battle/DamageInfo.h"

namespace sixfold {

// The damage formula. Its only side effects are using up a damage block and showing tips for trinkets and gem sets.
class DamageResolver {
 public:
  static DamageResult Resolve(const DamageInfo& info);
};

}  // namespace sixfold
