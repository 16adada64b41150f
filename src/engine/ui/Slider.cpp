/*
 * Keeps a number within a range and shows it as a filled bar with a knob. A press beside the knob
 * and every accepted drag go through Follow, which turns the screen position into a share of the
 * track and that share into a value. SetValue tells listeners of a change, while SetValueSilent
 * only stores the value and redraws.
 */
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"

namespace sixfold {

void Slider::Describe(Fields& fields) {
  fields("min", min_)("max", max_)("value", value_)("whole", whole_)("interactable", interactable_);
  fields("fill", fill_, "?")("knob", knob_, "?");
}

void Slider::Awake() { SetValueSilent(value_); }

void Slider::SetRange(float min, float max) {
  min_ = min, max_ = std::max(min, max);
  SetValueSilent(value_);
}

void Slider::SetValue(float value) {
  const float before = value_;
  SetValueSilent(value);
  // Compares after rounding and clamping, so dragging on past an end doesn't fire again.
  if (value_ != before) Guard(this, "changed", [&] { changed.Fire(value_); });
}

void Slider::SetValueSilent(float value) {
  if (whole_) value = std::nearbyint(value);
  value_ = value > min_ ? std::min(value, max_) : min_;  // also for what is no number
  Show();
}

void Slider::Show() {
  const float part = max_ > min_ ? (value_ - min_) / (max_ - min_) : 0;
  if (fill_) fill_->SetFillAmount(part);
  if (!knob_) return;
  const Placement& place = knob_->GetPlacement();
  knob_->SetAnchors({part, place.anchorMin.y}, {part, place.anchorMax.y});
}

Node& Slider::Track() const {
  Node* above = knob_ ? knob_->Parent() : nullptr;
  return above ? *above : GetNode();
}

void Slider::OnPointerDown(const PointerEvent& event) {
  const Node* knob = knob_.Get();
  const bool gripped = knob && knob->LocalRect().Contains(Screen::ToLocal(*knob, event.position));
  // Kept for the whole drag so that the knob doesn't jump under the pointer: a knob at 40 pressed
  // at 43 gives -3, and a drag to 53 then aims at 50.
  grip_ = gripped ? knob->LocalPosition().x - Screen::ToLocal(Track(), event.position).x : 0;
  if (!gripped) Follow(event.position);
}

void Slider::OnDrag(const PointerEvent& event) {
  if (interactable_) Follow(event.position);
}

void Slider::Follow(Vec2 screen) {
  const Rect track = Track().LocalRect();
  if (track.width <= 0) return;
  const float part = (Screen::ToLocal(Track(), screen).x + grip_ - track.x) / track.width;
  SetValue(Lerp(min_, max_, std::clamp(part, 0.f, 1.f)));
}

}  // namespace sixfold
