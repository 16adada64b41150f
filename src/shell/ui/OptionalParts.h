// Null-safe setters for children that a template may leave out.
#pragma once
#include <string>

#include "engine/assets/Assets.h"
#include "engine/ui/Graphic.h"

namespace sixfold {

template <class T>
void Show(const Ref<T>& part, bool shown) {
  if (part) part->SetActive(shown);
}

inline void ShowText(const Ref<Text>& label, std::string text) {
  if (label) label->SetText(std::move(text));
}

// Without a sprite the image is disabled, because it would draw a plain rectangle. Returns whether there is one.
inline bool ShowPicture(const Ref<Image>& image, const Sprite* sprite) {
  if (!image) return false;
  image->SetSprite(sprite);
  image->SetEnabled(sprite != nullptr);
  return sprite != nullptr;
}

inline bool ShowPicture(const Ref<Image>& image, const std::string& address) {
  return ShowPicture(image, address.empty() ? nullptr : Assets::Load<Sprite>(address));
}

}  // namespace sixfold
