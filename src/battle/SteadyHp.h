#pragma once
#include "data/CharacterAttributes.h"

namespace sixfold {

// Keeps HP steady while modifiers change the maximum, up and down: HP stay what they are, and the full stay full.
//
//   SteadyHp().During(battle, [&] { … });
//
// An effect that lowers the maximum for some time keeps one for all the changes that it makes. What the lower maximum
// has cut off then comes back as it rises, and no more.
class SteadyHp {
 public:
  template <class Change>
  void During(CharacterAttributes& battle, Change change) {
    Remember(battle);
    change();
    Restore(battle);
  }
  void Remember(const CharacterAttributes& battle);  // before a change
  void Pay(int cost);                                // meanwhile; leaves at least 1
  bool Restore(CharacterAttributes& battle);         // after it; false if HP and maximum are what they were
  // True while HP are at the maximum only because it has fallen to them, or below.
  bool IsCapped(const CharacterAttributes& battle) const {
    return battle.hp >= battle.MaxHp() && (uncut > hp || (!isFull && battle.hp == hp));
  }

 private:
  int maxHp = 0, hp = 0;
  int uncut = 0;  // the HP under a maximum that was never lowered
  bool isFull = true;
};

}  // namespace sixfold
