// Null-safe setters for children that a template may leave out.
#pragma once
#include <string>

#include "engine/ui/Graphic.h"

namespace sixfold {

template <class T>
void Show(const Ref<T>& part, bool shown) {
  if (part) part->SetActive(shown);
}

inline void ShowText(const Ref<Text>& label, std::string text) {
  if (label) label->SetText(std::move(text));
}

}  // namespace sixfold
