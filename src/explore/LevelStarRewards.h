#pragma once
#include <string_view>

namespace sixfold {

// A level's three stars, kept as bits: cleared, nobody fell, the whole map seen.
class LevelStarRewards {
 public:
  static constexpr int kCleared = 1, kNobodyFell = 2, kAllExplored = 4;
  static constexpr int kFirstClearCrystal = 100;

  struct Star {
    int Bit;
    std::string_view Condition;
    int Chaos;  // chaos crystals, the first time
  };
  static constexpr Star kStars[] = {  // in display order
      {kCleared, "击败首领", 20},
      {kNobodyFell, "通关无阵亡", 30},
      {kAllExplored, "全图探索", 50}};

  static constexpr int TotalChaos(int newlyMask) {
    int total = 0;
    for (const Star& star : kStars) total += newlyMask & star.Bit ? star.Chaos : 0;
    return total;
  }
};

}  // namespace sixfold
