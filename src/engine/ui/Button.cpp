#include "engine/ui/Controls.h"

namespace sixfold {
namespace {

constexpr Color kPressedTint = Color::FromHex(0xCDBFD6), kDisabledTint = Color::FromHex(0x99A3D9, 0.6f);
constexpr float kPressedScale = 0.96f;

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
void Button::OnPointerExit(const PointerEvent&) { ShowState(false); }
void Button::OnEnable() { ShowState(false); }
void Button::OnDisable() { ShowState(pressed_ = false); }

void Button::ShowState(bool pressed) {
  Graphic* target = Target();
  if (!target) return;
  pressed = pressed && interactable_;
  target->SetTint(!interactable_ ? kDisabledTint : pressed ? kPressedTint : kWhite);
  Node& node = target->GetNode();
  const Vec2 shrink = pressed ? node.Scale() * (kPressedScale - 1) : Vec2();
  node.wobble.scale += shrink - shrink_;
  shrink_ = shrink;
}

}  // namespace sixfold
