// Sweeps: all that a level with three stars gives, at once, for a ticket.
#pragma once
#include <optional>
#include <string_view>

#include "explore/LevelSettleResult.h"

namespace sixfold {

class SweepSystem {
 public:
  static bool CanSweep(std::string_view levelId);
  static std::optional<LevelSettleResult> Sweep(
      std::string_view levelId);  // none when it can't be, or without a ticket
};

}  // namespace sixfold
