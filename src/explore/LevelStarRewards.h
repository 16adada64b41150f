#pragma once

namespace sixfold {

// A level's stars, as bits: cleared, nobody fell, the whole map seen.
class LevelStarRewards {
 public:
  static constexpr int kCleared = 1, kNobodyFell = 2, kAllExplored = 4;
  static constexpr int kFirstClearCrystal = 100;
  static constexpr int TotalChaos(int newlyMask) {  // chaos crystals for the new ones
    return (newlyMask & kCleared ? 20 : 0) + (newlyMask & kNobodyFell ? 30 : 0) + (newlyMask & kAllExplored ? 50 : 0);
  }
};

}  // namespace sixfold
