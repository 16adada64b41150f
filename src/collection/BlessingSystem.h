// The church's blessings, each for a number of battles.
#pragma once

namespace sixfold {

class CharacterAttributes;

class BlessingSystem {
 public:
  static void ApplyToBattleAttributes(CharacterAttributes& battle);  // anew: earlier ones are taken off first
  static void ConsumeBattle();
};

}  // namespace sixfold
