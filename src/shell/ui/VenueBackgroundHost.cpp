/*
 * Looks up the image on its own node if none was set, and uses that same image to unregister.
 */
#include "shell/ui/VenueBackgroundHost.h"

#include "shell/ui/VenueBackground.h"

namespace sixfold {

void VenueBackgroundHost::Awake() {
  if (!image) image = Get<Image>();
  VenueBackground::Register(image);
}

void VenueBackgroundHost::OnDestroy() { VenueBackground::Unregister(image); }

}  // namespace sixfold
