#include "explore/CelExplore.h"

namespace sixfold {

void CelExplore::SetSelectable(bool, std::function<void(const std::string&)>) {}
void CelExplore::SetSwapSelectable(bool, std::function<void(int)>) {}
void CelExplore::SetSwapHighlight(bool) {}
void CelExplore::OnPointerClick(const PointerEvent&) {}

}  // namespace sixfold
