/*
 * Fills a level's cell on the wheel and scales and fades it by its nearness to the centre. The
 * marks for stars, red dot and new levels are set separately from that, and in these methods
 * absent optional parts are passed over.
 */
#include "explore/screens/CelLevel.h"

#include "explore/LevelStarRewards.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/RedDotWidget.h"

namespace sixfold {

void CelLevel::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("txtNum", txtNum)("txtStars", txtStars)("btn", btn, ".")("img", img, ".");
  fields("newRim", newRim, "?")("newFlag", newFlag, "?");
}

void CelLevel::SetData(int index, std::string display, std::function<void(int)> onClick) {
  ShowText(txtNum, std::move(display));
  Bind(btn.Get(), [index, onClick = std::move(onClick)] {
    if (onClick) onClick(index);
  });
}

void CelLevel::SetClear(bool cleared, int starMask) {
  if (!txtStars) return;
  txtStars->SetActive(cleared);
  std::string stars;
  for (const LevelStarRewards::Star& star : LevelStarRewards::kStars)
    if (starMask & star.Bit) stars += "★";
  txtStars->SetText(std::move(stars));
}

void CelLevel::SetRedDot(bool show) {
  // Made on the first call, even to hide it, and reused afterwards.
  if (!redDot) redDot = RedDotWidget::Attach(&GetNode(), {-16, -16}, 48);
  redDot->SetActive(show);
}

void CelLevel::SetNew(bool isNew) {
  Show(newRim, isNew);
  Show(newFlag, isNew);
}

void CelLevel::SetVisual(float t) {
  t = std::clamp(t, 0.f, 1.f);
  const float scale = 0.6f + 0.6f * t;
  GetNode().SetScale(scale);
  // Undoes the cell's scale: at t = 0 the cell has 0.6 and the flag 1.67, which multiply to 1.
  if (newFlag) newFlag->SetScale(1 / scale);
  const float alpha = 0.45f + 0.55f * t;
  if (txtNum) txtNum->SetAlpha(alpha);
  if (img) img->SetAlpha(alpha);
}

}  // namespace sixfold
