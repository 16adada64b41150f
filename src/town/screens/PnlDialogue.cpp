#include "town/screens/PnlDialogue.h"

namespace sixfold {

void PnlDialogue::PlayLines(std::vector<DialogueLine>) { Close(); }

}  // namespace sixfold
