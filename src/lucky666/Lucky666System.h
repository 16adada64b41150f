// The daily slot game.
#pragma once

namespace sixfold {

class Lucky666System {
 public:
  static bool IsUnlocked();
  static bool IsFreeAvailable(int dayStamp);
};

}  // namespace sixfold
