// Sweeps: a three-star level's rewards at once, for a ticket.
#pragma once
#include <optional>
#include <string_view>

#include "explore/LevelSettleResult.h"

namespace sixfold {

class SweepSystem {
 public:
  static bool CanSweep(std::string_view levelId);
  static std::optional<LevelSettleResult> Sweep(std::string_view levelId);  // empty without three stars or a ticket
};

}  // namespace sixfold
