/*
 * Shows the characters of one race at a time; the two arrows step through the races.
 */
#pragma once
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

// The codex, one page for each race.
class PnlCodex : public UIBase {
 public:
  void Open();
  void OnBtnPrevClick() { TurnPage(-1); }
  void OnBtnNextClick() { TurnPage(1); }
  void OnBtnCloseClick();
  void Describe(Fields& fields) override;

 private:
  void TurnPage(int step);
  Task<> BuildPageAsync();
  Task<> OnCellClick(std::string characterId);

  Ref<CanvasGroup> canvasGroup;
  Ref<Text> txtRaceName, txtCount;
  Ref<ScrollView> scrollView;
  std::vector<Ref<Image>> dots;
  float entranceDuration = 0.25f;
  Color dotActiveColor{1, 0.76f, 0.3f, 1}, dotIdleColor{0.6f, 0.5f, 0.36f, 1};
  // Index into the order of races, from 0. TurnPage refuses a step that would leave the range, so
  // BuildPageAsync uses it unchecked.
  int pageIndex = 0;
};

}  // namespace sixfold
