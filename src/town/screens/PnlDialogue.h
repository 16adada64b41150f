// Shows lines of dialogue, one after another.
#pragma once
#include <vector>

#include "data/configs/DialogueConfig.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class PnlDialogue : public UIBase {
 public:
  void Play(const DialogueConfig& config) { PlayLines(config.lines); }
  void PlayLines(std::vector<DialogueLine> lines);
};

}  // namespace sixfold
