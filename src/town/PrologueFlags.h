// What the player has seen of the prologue.
#pragma once
#include <string>
#include <vector>

#include "data/Enums.h"
#include "explore/ExploreData.h"

namespace sixfold {

class PrologueFlags {
 public:
  // There is no prologue yet, so it never asks to be played or gone on with.
  static bool ShouldPlay() { return false; }
  static bool ShouldResumeTrial() { return false; }
  static bool TrialDone() { return false; }
  static bool AwakeningDone() { return false; }
  static void MarkTrialDone();
  static void MarkAwakeningDone();

  static CrystalChoice Choice();
  static std::string LevelIdOf(CrystalChoice choice);
  static std::vector<CharacterSpawn> TeamOf(CrystalChoice choice);
};

}  // namespace sixfold
