/*
 * Picks which parts of the emblem are visible, springs it from 0.4 to full size and keeps its rays
 * turning without end.
 */
#include "battle_ui/ResultCrest.h"

#include "engine/tween/Tween.h"

namespace sixfold {

constexpr float kSpringDuration = 0.45f, kTurnDuration = 40;

void ResultCrest::Describe(Fields& fields) {
  fields("cheer", cheer)("imgRays", imgRays)("imgCrest", imgCrest)("imgDefeat", imgDefeat)("isDefeat", isDefeat);
}

void ResultCrest::Awake() {
  Show(isDefeat ? Look::Defeat : Look::Victory);
  GetNode().SetScale(0.4f);
  Tweens::ScaleTo(&GetNode(), 1, kSpringDuration).SetEase(Ease::OutBack);
  Tweens::RotateBy(imgRays.Get(), -360, kTurnDuration).SetEase(Ease::Linear).SetLoops(-1, LoopType::Incremental);
}

void ResultCrest::Show(Look look) {
  // RaysOnly keeps the cheer node on but hides both the crest and the defeat picture.
  cheer->SetActive(look != Look::Defeat);
  imgCrest->SetActive(look == Look::Victory);
  imgDefeat->SetActive(look == Look::Defeat);
}

}  // namespace sixfold
