// What lasts on a fighter.
#pragma once
#include "data/Enums.h"

namespace sixfold {

class Buff {
 public:
  static bool IsDebuffId(BuffId id) { return (void)id, false; }
};

}  // namespace sixfold
