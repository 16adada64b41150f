#include "summon_shop/screens/StagePanel.h"

#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"

namespace sixfold {

float CoverScale(const Node& panel, Vec2 size) {
  const Vec2 room = panel.Size();
  return std::max((room.x > 0 ? room.x : 1260) / size.x, (room.y > 0 ? room.y : 2800) / size.y);
}

void StagePanel::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("canvasGroup", canvasGroup, ".")("stageRect", stageRect, "Stage");
  fields("stageArtWidth", stageArtWidth)("stageArtHeight", stageArtHeight);
  fields("entranceDuration", entranceDuration)("videoFadeDuration", videoFadeDuration);
}

void StagePanel::FitStage() {
  if (!stageRect) return;
  const Vec2 size = stageRect->Size();
  stageRect->SetScale(CoverScale(GetNode(), size.x > 0 && size.y > 0 ? size : Vec2{stageArtWidth, stageArtHeight}));
}

void StagePanel::PlayEntrance() {
  if (!canvasGroup) return;
  canvasGroup->SetAlpha(0);
  Tweens::Alpha(canvasGroup.Get(), 1, entranceDuration);
}

}  // namespace sixfold
