/*
 * Scales the stage node uniformly so that its art covers the panel, and fades the panel in; both
 * steps do nothing when their node is not bound.
 */
#include "summon_shop/screens/StagePanel.h"

#include "shell/ui/CoverSize.h"
#include "shell/ui/PanelEffects.h"

namespace sixfold {

void StagePanel::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("canvasGroup", canvasGroup, ".")("stageRect", stageRect, "Stage");
  fields("stageArtWidth", stageArtWidth)("stageArtHeight", stageArtHeight);
  fields("entranceDuration", entranceDuration)("videoFadeDuration", videoFadeDuration);
}

void StagePanel::FitStage() {
  if (!stageRect) return;
  const Vec2 size = stageRect->Size();
  // The fallback also keeps the division below from dividing by zero. With art 1575 wide and a
  // covering width of 3150, the scale is 2.
  const Vec2 art = size.x > 0 && size.y > 0 ? size : Vec2{stageArtWidth, stageArtHeight};
  stageRect->SetScale(CoverSize(art, &GetNode()).x / art.x);
}

void StagePanel::PlayEntrance() {
  if (canvasGroup) effects::FadeIn(canvasGroup, entranceDuration);
}

}  // namespace sixfold
