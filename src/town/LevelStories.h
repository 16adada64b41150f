// The lines of the stories after levels 8 and 20, in the order in which they are heard.
#pragma once
#include "town/ScriptLines.h"

namespace sixfold {

class Level8Story {
 public:
  static script::Lines BuildRecap();
  static script::Lines BuildPhoenixLines();
};

class Level20Story {
 public:
  static script::Lines BuildPreVictory();
  static script::Lines BuildPreConfrontation();
  static script::Lines BuildPostDefeat();  // also after the battle was won
  static script::Lines BuildPostFarewell();
};

}  // namespace sixfold
