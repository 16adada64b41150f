#pragma once
#include <optional>

#include "battle/Character.h"

namespace sixfold {

// Changes the SP of living fighters within 0 and their maximum. Each function returns the actual change.
class SpUtil {
 public:
  static int GainSp(Character* target, int amount);
  static int GainSp(CharacterData* target, int amount, std::optional<Vec2> worldPosition = {});  // outside of battles
  static int LoseSp(Character* target, int amount);
  static void ShowSpGainText(Vec2 worldPosition, int gained);
  static void ShowSpLossText(Vec2 worldPosition, int lost);
};

}  // namespace sixfold
