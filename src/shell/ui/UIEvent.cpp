/*
 * Forwards pointer events to assignable callbacks and times a held press to detect a long one. A
 * pointer going down starts the timer and Update advances it; release, exit or disabling ends the
 * press.
 */
#include "shell/ui/UIEvent.h"

#include "engine/core/World.h"

namespace sixfold {

void UIEvent::Describe(Fields& fields) { fields("longPressThreshold", longPressThreshold); }

void UIEvent::ClearAllCallbacks() {
  onClick = onPointerEnter = onPointerExit = onPointerUp = onPointerDown = onLongPress = nullptr;
}

// A copy of the callback runs: it may assign another one.
void UIEvent::Call(Util::VoidDelegate callback, const PointerEvent* event) {
  if (callback) Guard(this, "UIEvent", [&] { callback(&GetNode(), event); });
}

void UIEvent::EndPress() {
  isPressed = false;
  pressTime = 0;
}

void UIEvent::OnPointerDown(const PointerEvent& event) {
  Call(onPointerDown, &event);
  pressTime = 0;
  isPressed = true;
  // A flag left by a long press that no click followed would swallow this press's click.
  longPressFired = false;
}

void UIEvent::Update() {
  if (!isPressed) return;
  pressTime += Time::Delta();
  if (pressTime < longPressThreshold) return;
  longPressFired = true;
  Call(onLongPress, nullptr);
  // Without this the long press would be reported again in each frame while the pointer stays
  // down.
  EndPress();
}

void UIEvent::OnPointerUp(const PointerEvent& event) {
  Call(onPointerUp, &event);
  // longPressFired is left set, because the click that follows still has to read it.
  EndPress();
}

void UIEvent::OnPointerClick(const PointerEvent& event) {
  if (std::exchange(longPressFired, false)) return;
  Call(onClick, &event);
}

void UIEvent::OnPointerEnter(const PointerEvent& event) { Call(onPointerEnter, &event); }

void UIEvent::OnPointerExit(const PointerEvent& event) {
  Call(onPointerExit, &event);
  EndPress();
  longPressFired = false;
}

// The release of a press does not reach an inactive object.
void UIEvent::OnDisable() {
  EndPress();
  longPressFired = false;
}

void UIEvent::OnDestroy() { ClearAllCallbacks(); }

}  // namespace sixfold
