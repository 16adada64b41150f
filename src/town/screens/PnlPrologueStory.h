// Plays the story's scenes. None is made yet: each is over at once, and whoever would begin one asks Exists first.
#pragma once
#include <vector>

#include "data/configs/DialogueConfig.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class PnlPrologueStory : public UIBase {
 public:
  static bool Exists();  // false: the story's gates in the town stay shut

  Task<> PlayIntro();
  Task<> PlayMonsterBossPre();
  Task<> PlayAwakening();
  Task<> PlayLevel8();
  Task<> PlayLevel20Pre();
  // Each plays in a new dialogue panel, and completes when that has closed. They need no story panel.
  static Task<> PlayDialogue(std::vector<DialogueLine> lines);
  static Task<> PlayDialogue(const DialogueConfig* config);
};

}  // namespace sixfold
