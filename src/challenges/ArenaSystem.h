// The arenas, the tower and the monster lords.
#pragma once
#include "data/Enums.h"

namespace sixfold {

class ArenaSystem {
 public:
  static FormationKey GetFormationKey(ArenaType type);  // the tower is climbed with the exploration's team
};

}  // namespace sixfold
