#include "battle_ui/IndicatorController.h"

namespace sixfold {

void IndicatorController::ShowIndicators(const CharacterList& targets, std::function<void(Character*)>) {
  isShowing = !targets.empty();
}
void IndicatorController::HideIndicators() { isShowing = false; }

void Indicator::Highlight() {}
void Indicator::UnHighlight() {}

}  // namespace sixfold
