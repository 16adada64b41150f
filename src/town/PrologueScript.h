// The prologue's lines.
#pragma once
#include <vector>

#include "data/configs/DialogueConfig.h"

namespace sixfold {

class PrologueScript {
 public:
  static std::vector<DialogueLine> BuildMonsterIntro();
  static std::vector<DialogueLine> BuildHumanBossPre();
};

}  // namespace sixfold
