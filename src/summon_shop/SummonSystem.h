// Summoning new characters.
#pragma once
#include <string_view>

namespace sixfold {

class SummonSystem {
 public:
  static bool HasFreeSummonAvailable(std::string_view poolId);
};

}  // namespace sixfold
