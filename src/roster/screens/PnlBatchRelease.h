#pragma once
#include <string>

#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "roster/RankSystem.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

// Releases many spare monsters of one kind at once: the player picks the kind, then how many.
class PnlBatchRelease : public UIBase {
 public:
  void Open();
  Task<> OnBtnReleaseClick();
  void OnBtnCloseClick();
  void Describe(Fields& fields) override;

 private:
  Task<> RefreshGrid();
  void ApplySelection(std::string characterId);  // a kind that is not listed ends the selection
  void RefreshCountText();

  Ref<CanvasGroup> group;
  Ref<Node> gridContainer, txtEmpty, txtHint, actionRoot;
  Ref<Image> imgSelected;
  Ref<Text> txtSelectedName, txtCount;
  Ref<Slider> slider;
  float enterFade = 0.35f;
  RankSystem::Releasables groups;
  std::string selectedId;
};

}  // namespace sixfold
