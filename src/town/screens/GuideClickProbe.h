// Added beside a guide target's own click handlers, to tell the guide of the first click.
#pragma once
#include <functional>

#include "engine/ui/Pointer.h"

namespace sixfold {

class GuideClickProbe : public Component, public PointerHandler {
 public:
  std::function<void()> onClicked;
  bool Clicked() const { return clicked; }
  void OnPointerClick(const PointerEvent&) override {
    if (!std::exchange(clicked, true) && onClicked) onClicked();
  }

 private:
  bool clicked = false;
};

}  // namespace sixfold
