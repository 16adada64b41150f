#pragma once
#include "shell/SceneBase.h"

namespace sixfold {

// Loads the save, then shows the prologue, resumes its trial, or opens the title panel.
class TitleScene : public SceneBase {
 public:
  void OnPrologueFinished();  // the player has chosen a side: on to the prologue's exploration

 protected:
  Task<> CreateSceneUI() override;
  const AudioClip* ResolveBgm() override;
};

}  // namespace sixfold
