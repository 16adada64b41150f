// Click, hover, press and long-press callbacks for any object of the interface.
#pragma once
#include <functional>

#include "engine/ui/Pointer.h"

namespace sixfold {

struct Util {
  // Receives the touched node. The event is null for a long press.
  using VoidDelegate = std::function<void(Node* go, const PointerEvent* eventData)>;
};

// A long press is reported once, and suppresses the click that would follow.
class UIEvent : public Component, public PointerHandler {
 public:
  Util::VoidDelegate onClick, onPointerEnter, onPointerExit, onPointerUp, onPointerDown, onLongPress;
  void ClearAllCallbacks();

  void OnPointerDown(const PointerEvent& event) final;
  void OnPointerUp(const PointerEvent& event) final;
  void OnPointerClick(const PointerEvent& event) final;
  void OnPointerEnter(const PointerEvent& event) final;
  void OnPointerExit(const PointerEvent& event) final;
  void Describe(Fields& fields) override;

 protected:
  void Update() override;
  void OnDisable() override;  // overrides must call this
  void OnDestroy() override;

 private:
  void Call(Util::VoidDelegate callback, const PointerEvent* event);
  void EndPress();
  float longPressThreshold = 0.5f;  // seconds
  bool isPressed = false;
  float pressTime = 0;
  bool longPressFired = false;
};

}  // namespace sixfold
