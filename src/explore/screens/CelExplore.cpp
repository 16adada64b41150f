#include "explore/screens/CelExplore.h"

namespace sixfold {

void CelExplore::SetSelectable(bool flag, std::function<void(const std::string&)> callback) {
  selectable = flag;
  onSelect = std::move(callback);
  SetHighlight(false);
}

// The callback may end the mode, and with it itself.
void CelExplore::OnPointerClick(const PointerEvent& event) {
  if (!selectable || UID().empty()) return CelMember::OnPointerClick(event);
  PlayClickSound();
  SetHighlight(true);
  if (const auto callback = onSelect) callback(std::string(UID()));
}

}  // namespace sixfold
