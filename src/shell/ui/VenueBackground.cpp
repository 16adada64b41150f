/*
 * Keeps one image, one sprite and one count of users for the whole program; Enter and Leave move
 * the count, and Show puts the sprite on the image and disables the image when the sprite is null.
 */
#include "shell/ui/VenueBackground.h"

namespace sixfold {

void VenueBackground::Register(Ref<Image> backdrop) {
  image = backdrop;
  current = nullptr;
  holdCount = 0;
  Hide();
}

void VenueBackground::Unregister(Ref<Image> backdrop) {
  // A backdrop that was registered later stays when an earlier one goes.
  if (backdrop != image) return;
  image = nullptr;
  current = nullptr;
  holdCount = 0;
}

void VenueBackground::Enter(const Sprite* sprite) {
  current = sprite;
  EnterCurrent();
}

void VenueBackground::EnterCurrent() {
  ++holdCount;
  Show(current);
}

void VenueBackground::SetCurrent(const Sprite* sprite) {
  current = sprite;
  Show(current);
}

void VenueBackground::Leave() {
  // A surplus Leave ends at 0, not at -1.
  if (--holdCount > 0) return;
  holdCount = 0;
  current = nullptr;
  Hide();
}

void VenueBackground::Show(const Sprite* sprite) {
  Image* backdrop = image.Get();
  if (!backdrop) return;
  backdrop->SetSprite(sprite);
  backdrop->SetEnabled(sprite != nullptr);
}

}  // namespace sixfold
