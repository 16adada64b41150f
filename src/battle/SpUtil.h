#pragma once
#include <optional>

#include "battle/Character.h"

namespace sixfold {

// SP of the living, between 0 and their maximum. They return what has really changed.
class SpUtil {
 public:
  static int GainSp(Character* target, int amount);
  static int GainSp(CharacterData* target, int amount, std::optional<Vec2> worldPosition = {});  // outside of battles
  static int LoseSp(Character* target, int amount);
  static void ShowSpGainText(Vec2 worldPosition, int gained);
  static void ShowSpLossText(Vec2 worldPosition, int lost);
};

}  // namespace sixfold
