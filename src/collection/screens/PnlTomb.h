#pragma once
#include "engine/core/OrderedMap.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class CelTomb;
class Servant;

// The graves of the fallen, page by page. A servant who is revived or released leaves an empty grave until the next
// visit, so the others keep their places.
class PnlTomb : public UIBase {
 public:
  Task<> Open();
  void OnBtnPrevClick() { TurnPage(-1); }
  void OnBtnNextClick() { TurnPage(1); }
  Task<> OnBtnBatchReleaseClick();
  void OnBtnCloseClick();
  void Describe(Fields& fields) override;

 private:
  int PageSize() const { return std::max(1, columns * rows); }
  Task<> BuildCells();
  void RefreshFallen();
  void RefreshGold();
  void TurnPage(int step);
  void ShowPage(int targetPage, bool reveal);
  void PlayCellsEntrance();
  Tween PlayRiseAnim(Node& node, float delay);

  void OnCellSelected(CelTomb& cell);
  void OnRevive(const std::string& uid);
  Task<> OnRelease(std::string uid);
  void VacateSelected(const std::string& uid);

  Ref<CanvasGroup> group;
  Ref<Node> imgBg, gridContainer, txtEmpty;
  Ref<Node> btnPrev, btnNext, btnBatchRelease;
  Ref<Text> txtPage, txtGold, txtHint;
  int columns = 3, rows = 4;
  float cellStepX = 380, cellStepY = 560;
  Vec2 gridOrigin{-380, 780};
  float enterFade = 0.35f;
  float bgZoom = 1.06f, bgZoomDuration = 0.9f;
  float cellRise = 60, cellRiseDuration = 0.35f, cellStagger = 0.05f, cellStartScale = 0.85f;

  std::vector<std::shared_ptr<Servant>> fallen;
  OrderedSet<std::string> emptied;  // uids
  std::vector<Ref<CelTomb>> cells;  // one page's worth
  Ref<CelTomb> selected;
  int page = 0;
};

}  // namespace sixfold
