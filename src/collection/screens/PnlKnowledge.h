#pragma once
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

struct KnowledgeConfig;

// One entry of the library, page by page.
class PnlKnowledge : public UIBase {
 public:
  void Show(const KnowledgeConfig* knowledgeConfig);  // closes the panel at once when there is no page to show
  void OnBtnPrevClick() { TurnPage(-1); }
  void OnBtnNextClick() { TurnPage(1); }
  void OnBtnCloseClick();
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;

 private:
  void PlayEntrance();
  void Refresh();
  void TurnPage(int step);
  void PlayPageTransition();

  Ref<CanvasGroup> group;
  Ref<Text> txtTitle, txtContent, txtPage;
  Ref<Image> imgPicture;
  Ref<Node> btnPrev, btnNext;
  float enterFade = 0.3f;
  float pictureZoom = 1.06f, pictureZoomDuration = 0.5f;
  float pageFadeDuration = 0.2f;
  const Sprite* defaultPicture = nullptr;  // the template's, for pages without an image
  const KnowledgeConfig* config = nullptr;
  int pageIndex = 0;
};

}  // namespace sixfold
