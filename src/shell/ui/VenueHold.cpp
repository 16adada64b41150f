/*
 * Passes a single flag from object to object, so that whichever hold has it last makes the one
 * Leave call.
 */
#include "shell/ui/VenueHold.h"

#include <memory>

#include "shell/ui/UIBase.h"
#include "shell/ui/VenueBackground.h"

namespace sixfold {

VenueHold VenueHold::Enter(const Sprite* sprite) {
  VenueBackground::Enter(sprite);
  VenueHold hold;
  hold.holds = true;
  return hold;
}

VenueHold VenueHold::EnterCurrent() { return Enter(VenueBackground::Current()); }

VenueHold& VenueHold::operator=(VenueHold&& other) noexcept {
  if (this == &other) return *this;
  Release();
  holds = std::exchange(other.holds, false);
  return *this;
}

void VenueHold::Release() {
  // The flag is cleared before Leave runs, so a second Release does nothing.
  if (std::exchange(holds, false)) VenueBackground::Leave();
}

void VenueHold::GiveTo(UIBase& panel) && {
  if (!holds) return;
  // VenueHold can only be moved; the shared pointer makes the closure copyable.
  panel.Closed.Add([hold = std::make_shared<VenueHold>(std::move(*this))] { hold->Release(); });
}

}  // namespace sixfold
