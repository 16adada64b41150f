// What the player has seen of the prologue. There is none yet, so it never asks to be played.
#pragma once

namespace sixfold {

class PrologueFlags {
 public:
  static bool ShouldPlay() { return false; }         // never seen
  static bool ShouldResumeTrial() { return false; }  // seen, but its trial battle was not finished
};

}  // namespace sixfold
