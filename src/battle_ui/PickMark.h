#pragma once
#include "shell/ui/UIEvent.h"

namespace sixfold {

// A pooled choice that lights up while pressed. Returning it to the pool clears its highlight and callbacks.
class PickMark : public UIEvent {
 public:
  virtual void Highlight() = 0;
  virtual void UnHighlight() = 0;
  void SetPick(std::function<void()> onPick) {
    onClick = [onPick = std::move(onPick)](Node*, const PointerEvent*) { onPick(); };
    onPointerEnter = [this](Node*, const PointerEvent*) { Highlight(); };
    onPointerExit = [this](Node*, const PointerEvent*) { UnHighlight(); };
  }

 protected:
  void OnDisable() final {
    UIEvent::OnDisable();
    UnHighlight();
    ClearAllCallbacks();
  }
};

}  // namespace sixfold
