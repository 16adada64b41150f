/*
 * Shows a button's state on its target graphic and passes clicks on. The pointer and enable
 * methods and the setters lead to ShowState, which derives the tint and the shrinkage from the
 * flags; Click fires the listeners first, then the template's handler.
 */
#include "engine/ui/Controls.h"

namespace sixfold {
namespace {

constexpr Color kPressedTint = Color::FromHex(0xCDBFD6), kDisabledTint = Color::FromHex(0x9CAAD0, 0.72f);
constexpr float kPressedScale = 0.96f;

// In steps that add up without rounding, whatever else wobbles.
float Shrink(float scale) { return std::nearbyint(scale * (kPressedScale - 1) * 4096) / 4096; }

}  // namespace

void Button::Describe(Fields& fields) {
  fields("click", click_)("target", target_, "?.")("interactable", interactable_);
}

Graphic* Button::Target() const { return target_ ? target_.Get() : Get<Graphic>(); }

void Button::SetInteractable(bool interactable) {
  if (interactable_ == interactable) return;
  interactable_ = interactable;
  ShowState(pressed_);
}

void Button::SetDull(bool dull) {
  if (dull_ == dull) return;
  dull_ = dull;
  ShowState(pressed_);
}

void Button::RemoveAllClicks() {
  clicked_.Clear();
  click_ = {};
}

void Button::Click() {
  if (!interactable_) return;
  const HandlerRef handler = click_;  // the listeners may bind the button anew
  Guard(this, "click", [&] { clicked_.Fire(); });
  Guard(this, "click", [&] { handler.Invoke(); });
}

void Button::OnPointerDown(const PointerEvent&) { ShowState(pressed_ = true); }
void Button::OnPointerUp(const PointerEvent&) { ShowState(pressed_ = false); }
void Button::OnPointerClick(const PointerEvent&) { Click(); }
void Button::OnPointerEnter(const PointerEvent&) { ShowState(pressed_); }
// Leaves pressed_ as it is, so coming back with the finger still down shows the press again.
void Button::OnPointerExit(const PointerEvent&) { ShowState(false); }
void Button::OnEnable() { ShowState(false); }
void Button::OnDisable() { ShowState(pressed_ = false); }

void Button::ShowState(bool pressed) {
  Graphic* target = Target();
  if (!target) return;
  pressed = pressed && interactable_;
  target->SetTint(!interactable_ || dull_ ? kDisabledTint : pressed ? kPressedTint : kWhite);
  Node& node = target->GetNode();
  const Vec2 shrink = pressed ? Vec2{Shrink(node.Scale().x), Shrink(node.Scale().y)} : Vec2();
  // Swaps only its own former share, because others may add to the same wobble. Pressing and
  // releasing thus leaves their part as it was.
  node.wobble.scale += shrink - shrink_;
  shrink_ = shrink;
}

}  // namespace sixfold
