#pragma once
#include "engine/ui/Canvas.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

// The list of unlocked knowledge entries. Opening one from here marks it read.
class PnlLibrary : public UIBase {
 public:
  Task<> Open();
  void OnBtnCloseClick();
  void Describe(Fields& fields) override;

 private:
  Ref<CanvasGroup> group;
  Ref<Node> entryContainer, txtEmpty;
  float enterFade = 0.3f;
};

}  // namespace sixfold
