// The player's progress through the prologue: the crystal scene, the trial run with a borrowed party, the awakening.
#pragma once
#include <string>
#include <vector>

#include "data/Enums.h"
#include "explore/ExploreData.h"

namespace sixfold {

class PrologueFlags {
 public:
  static bool Seen();
  static bool TrialDone();
  static bool AwakeningDone();
  static CrystalChoice Choice();
  static bool ShouldPlay() { return !Seen(); }
  static bool ShouldResumeTrial() { return Seen() && !TrialDone(); }

  // Causes a new game's first save. Nothing may be saved earlier: a save without this mark skips the prologue.
  static void MarkSeen(CrystalChoice choice);
  static void MarkTrialDone();
  static void MarkAwakeningDone();

  static std::string LevelIdOf(CrystalChoice choice);
  static std::vector<CharacterSpawn> TeamOf(CrystalChoice choice);
};

}  // namespace sixfold
