// The adventurers' guild: ranks and their rewards.
#pragma once

namespace sixfold {

class AdventureRankSystem {
 public:
  static int CurrentRank();
  static bool HasClaimable();
};

}  // namespace sixfold
