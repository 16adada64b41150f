// The prologue's lines, in the order in which they are heard.
#pragma once
#include "town/ScriptLines.h"

namespace sixfold {

class PrologueScript {
 public:
  // The light crystal's route
  static script::Lines BuildHumanIntro();
  static script::Lines BuildHumanBossPre();
  static script::Lines BuildHumanBossEnd();
  static script::Lines BuildSilverDragonLine();
  // The dark crystal's route
  static script::Lines BuildMonsterIntro();
  static script::Lines BuildMonsterBossPre();
  static script::Lines BuildMonsterBossPost();
  // Both
  static script::Lines BuildFinaleOpening();
  static script::Lines BuildFinaleMao();
  static script::Lines BuildAwakeningFairy();
  static script::Lines BuildAwakeningTavern();
};

}  // namespace sixfold
