/*
 * Declares the summon panel of the pool "Human". SummonPanel drives it: after a paid or free
 * summon succeeds, the base hides the idle elements through SetIdleElementsVisible and runs
 * SummonFlow, which shows the base's results. The idle elements come back when EndFlow is called.
 */
#pragma once
#include "summon_shop/screens/SummonPanel.h"

namespace sixfold {

class CelSummonStar;
class Image;

// The tavern's summon: single, ten and the daily free pull.
class PnlSummonHuman : public SummonPanel {
 public:
  // 1575 is the stage art width; StagePanel falls back on it only when the stage node has no size.
  PnlSummonHuman() : SummonPanel("Human", 1575, "Assets/Videos/UI/Summon_Human.mp4") {}
  void Open();
  void OnBtnSummonOneClick();
  void OnBtnSummonTenClick();
  void OnBtnBackClick();
  void Describe(Fields& fields) override;

 private:
  static bool IsFreeSummonBlockedByGuide();
  bool IsFreeSummonOffered() const;
  void RefreshIdleUI();
  void SetIdleElementsVisible(bool visible) override;
  void RequestFreeSummon();
  void RequestSummon(int count);

  Routine SummonFlow() override;
  Routine FlashWhite();
  // Only raises the flag; it does not stop a running routine itself.
  void OnSkipAllRequested() { skipAll = true; }
  void ShowSummary();

  void StartCarousel();
  void StopCarousel();
  Routine Carousel(std::vector<std::string> paths);

  Ref<Image> imgBackground, imgDoorway, imgPortraitA, imgPortraitB, imgWhiteFlash;
  Ref<Node> summonBtnGroup, btnSummonOne, summaryGroup, summaryContainer, btnDetail, btnClose;
  Ref<Text> txtCostOne, txtCostTen;
  Color bgIdleColor{0.8f, 0.8f, 0.8f, 1};
  float bgBrightenDuration = 0.8f, whiteFadeDuration = 1;
  int carouselMaxCount = 5;
  float carouselInterval = 3.5f, carouselFadeDuration = 1.5f;
  std::vector<Ref<CelSummonStar>> summaryCells;
  bool skipAll = false;
  RoutineRun carousel;
  Ref<Node> freeRedDot;
};

}  // namespace sixfold
