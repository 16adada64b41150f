/*
 * Lets a party card be clicked in two modes: one reports the slot, the other the member's uid. The
 * slot mode wins if both are on, and it alone accepts a card without a uid.
 */
#include "explore/CelExplore.h"

#include "engine/tween/Tween.h"

namespace sixfold {

void CelExplore::SetSelectable(bool flag, std::function<void(const std::string&)> callback) {
  selectable = flag;
  onSelect = std::move(callback);
  SetHighlight(false);
}

void CelExplore::SetSwapSelectable(bool flag, std::function<void(int)> callback) {
  swapSelectable = flag;
  onSwapClick = std::move(callback);
  SetHighlight(false);
}

void CelExplore::SetSwapHighlight(bool flag) {
  SetHighlight(flag);
  Tweens::Complete(&GetNode());
  Tweens::ScaleTo(&GetNode(), flag ? 1.12f : 1, 0.15f).SetEase(Ease::OutBack);
}

// Either callback may end the mode, and with it itself.
void CelExplore::OnPointerClick(const PointerEvent&) {
  if (swapSelectable) {
    PlayClickSound();
    // Calls a copy, because the callback may replace onSwapClick while it is still running.
    if (const auto callback = onSwapClick) callback(GetNode().SiblingIndex());
  } else if (selectable && !UID().empty()) {
    PlayClickSound();
    SetHighlight(true);
    if (const auto callback = onSelect) callback(std::string(UID()));
  }
}

}  // namespace sixfold
