#include "town/screens/PnlPrologueStory.h"

namespace sixfold {

bool PnlPrologueStory::Exists() { return false; }
Task<> PnlPrologueStory::PlayIntro() { co_return; }
Task<> PnlPrologueStory::PlayMonsterBossPre() { co_return; }
Task<> PnlPrologueStory::PlayAwakening() { co_return; }
Task<> PnlPrologueStory::PlayLevel8() { co_return; }
Task<> PnlPrologueStory::PlayLevel20Pre() { co_return; }
Task<> PnlPrologueStory::PlayDialogue(std::vector<DialogueLine>) { co_return; }

}  // namespace sixfold
