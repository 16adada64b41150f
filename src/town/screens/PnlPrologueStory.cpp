#include "town/screens/PnlPrologueStory.h"

#include "shell/UIManager.h"
#include "town/screens/PnlDialogue.h"

namespace sixfold {

bool PnlPrologueStory::Exists() { return false; }
Task<> PnlPrologueStory::PlayIntro() { co_return; }
Task<> PnlPrologueStory::PlayMonsterBossPre() { co_return; }
Task<> PnlPrologueStory::PlayAwakening() { co_return; }
Task<> PnlPrologueStory::PlayLevel8() { co_return; }
Task<> PnlPrologueStory::PlayLevel20Pre() { co_return; }

Task<> PnlPrologueStory::PlayDialogue(std::vector<DialogueLine> lines) {
  const Ref<PnlDialogue> panel = co_await UIManager::OpenPanel<PnlDialogue>();
  co_await panel->PlayLines(std::move(lines));
}

Task<> PnlPrologueStory::PlayDialogue(const DialogueConfig* config) {
  const Ref<PnlDialogue> panel = co_await UIManager::OpenPanel<PnlDialogue>();
  co_await panel->Play(config);
}

}  // namespace sixfold
