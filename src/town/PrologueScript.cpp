#include "town/PrologueScript.h"

namespace sixfold {

std::vector<DialogueLine> PrologueScript::BuildMonsterIntro() { return {}; }
std::vector<DialogueLine> PrologueScript::BuildHumanBossPre() { return {}; }

}  // namespace sixfold
