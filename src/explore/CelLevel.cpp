/*
 * Accepts a level's data and display settings, and changes nothing.
 */
#include "explore/CelLevel.h"

namespace sixfold {

void CelLevel::SetData(int, std::string, std::function<void(int)>) {}
void CelLevel::SetClear(bool, int) {}
void CelLevel::SetRedDot(bool) {}
void CelLevel::SetVisual(float) {}

}  // namespace sixfold
