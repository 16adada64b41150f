#pragma once
#include "engine/ui/Graphic.h"

namespace sixfold {

// The three labels that the shrine and the donation panel share: devotion level, its progress, and the player's gold.
struct DevotionLabels {
  Ref<Text> txtDevotion, txtProgress, txtGold;

  void Describe(Fields& fields);
  void Refresh() const;
  void RefreshGold() const;
  // How much of the next level would be paid with that much more gold, from 0 to 1. At the highest level, 1.
  static float Progress(int additionalGold = 0);
};

}  // namespace sixfold
