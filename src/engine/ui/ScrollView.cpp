#include "engine/core/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"

namespace sixfold {
namespace {

constexpr float kSlowing = 0.135f;     // what is left of the speed after a second
constexpr float kSlowest = 1;          // units a second; slower is at rest
constexpr float kSpring = 20;          // 1 / seconds in which most of the way back is done
constexpr float kGive = 0.55f;         // how far the content follows a finger beyond its end
constexpr float kWheelStep = 140;      // units for each step of the mouse wheel
constexpr float kVelocityFollow = 20;  // 1 / seconds over which the finger's speed is measured
constexpr float kLongestStep = 0.05f;  // seconds; after a stall nothing jumps

// A finger `over` units beyond the end drags the content that far, and the way back.
float Give(float over, float view) {
  if (view <= 0) return 0;
  return std::copysign((1 - 1 / (std::abs(over) * kGive / view + 1)) * view, over);
}
float Ungive(float given, float view) {
  const float part = view > 0 ? std::min(std::abs(given) / view, 0.99f) : 0;
  return std::copysign((1 / (1 - part) - 1) * view / kGive, given);
}

// One axis of content that nobody holds. `over` is what it lies beyond its end.
void Roll(float& position, float& velocity, float over, bool inertia, bool elastic, float seconds) {
  if (over != 0 && elastic) {  // critically damped: it does not swing
    const float pull = (velocity + kSpring * over) * seconds, left = std::exp(-kSpring * seconds);
    const float rest = (over + pull) * left;
    velocity = (velocity - kSpring * pull) * left;
    const bool there = std::abs(rest) < 0.25f || rest * over < 0;
    position += (there ? 0 : rest) - over;
    if (there) velocity = 0;
  } else if (over != 0) {
    position -= over;
    velocity = 0;
  } else {
    velocity = inertia ? velocity * std::pow(kSlowing, seconds) : 0;
    if (std::abs(velocity) < kSlowest) velocity = 0;
    position += velocity * seconds;
  }
}

}  // namespace

void ScrollView::Describe(Fields& fields) {
  fields("content", content_)("viewport", viewport_, "?");
  fields("horizontal", horizontal)("vertical", vertical)("inertia", inertia)("elastic", elastic);
}

void ScrollView::Awake() { Viewport()->GetOrAdd<Mask>(); }

Node* ScrollView::Viewport() const { return viewport_ ? viewport_.Get() : &GetNode(); }
Vec2 ScrollView::Position() const { return content_ ? content_->AnchoredPosition() : Vec2(); }
void ScrollView::StopMovement() { velocity_ = {}; }

void ScrollView::SetPosition(Vec2 position) {
  if (content_) content_->SetAnchoredPosition(position);
  StopMovement();
}

void ScrollView::Place(Vec2 position) {
  placed_ = position;
  if (content_) content_->SetAnchoredPosition(position);
}

// --- Ends

// The content in the viewport's space. What is smaller than the viewport counts as filling it, from its pivot on.
Rect ScrollView::ContentRect(Vec2 position) const {
  const Rect view = Viewport()->LocalRect(), own = content_->LocalRect();
  const Vec2 scale = content_->Scale(), size = own.Size() * scale, pivot = content_->GetPlacement().pivot;
  const Vec2 missing{std::max(0.f, view.width - size.x), std::max(0.f, view.height - size.y)};
  const Vec2 at = content_->LocalPosition() - content_->AnchoredPosition() + position;
  const Vec2 min = at + own.Min() * scale - missing * pivot;
  return {min.x, min.y, size.x + missing.x, size.y + missing.y};
}

// How far the content would lie beyond its ends.
Vec2 ScrollView::Overshoot(Vec2 position) const {
  if (!content_) return {};
  const Rect view = Viewport()->LocalRect(), rect = ContentRect(position);
  const auto beyond = [](float min, float max, float viewMin, float viewMax) {
    const float over = min > viewMin ? min - viewMin : std::min(0.f, max - viewMax);
    return std::abs(over) < 0.01f ? 0 : over;
  };
  return {horizontal ? beyond(rect.x, rect.Right(), view.x, view.Right()) : 0,
          vertical ? beyond(rect.y, rect.Top(), view.y, view.Top()) : 0};
}

Vec2 ScrollView::NormalizedPosition() const {
  if (!content_) return {0, 1};
  const Rect view = Viewport()->LocalRect(), rect = ContentRect(Position());
  const Vec2 hidden = rect.Size() - view.Size(), before = view.Min() - rect.Min();
  return {hidden.x > 0 ? before.x / hidden.x : 0, hidden.y > 0 ? before.y / hidden.y : 1};
}

void ScrollView::SetNormalizedPosition(Vec2 position) {
  if (!content_) return;
  const Vec2 hidden = ContentRect(Position()).Size() - Viewport()->LocalRect().Size();
  const Vec2 shift = (NormalizedPosition() - position) * hidden;
  SetPosition(Position() + Vec2{horizontal ? shift.x : 0, vertical ? shift.y : 0});
}

// --- Under the finger

void ScrollView::OnTouched(const PointerEvent&) { StopMovement(); }

void ScrollView::OnDragBegin(const PointerEvent& event) {
  const Vec2 view = Viewport()->LocalRect().Size(), over = Overshoot(Position());
  dragging_ = true;
  dragStart_ = Screen::ToLocal(*Viewport(), event.position);
  contentStart_ = Position() - over + Vec2{Ungive(over.x, view.x), Ungive(over.y, view.y)};
}

void ScrollView::OnDrag(const PointerEvent& event) {
  if (!dragging_) return;
  const Vec2 way = Screen::ToLocal(*Viewport(), event.position) - dragStart_;
  const Vec2 wanted = contentStart_ + Vec2{horizontal ? way.x : 0, vertical ? way.y : 0};
  const Vec2 view = Viewport()->LocalRect().Size(), over = Overshoot(wanted);
  Place(wanted - over + (elastic ? Vec2{Give(over.x, view.x), Give(over.y, view.y)} : Vec2()));
}

void ScrollView::OnDragEnd(const PointerEvent&) { dragging_ = false; }
void ScrollView::OnDisable() {
  dragging_ = false;
  StopMovement();
}

bool ScrollView::OnWheel(Vec2 steps) {
  if (horizontal && !vertical && steps.x == 0) steps = {-steps.y, 0};  // the usual wheel turns a row, too
  const Vec2 before = Position();
  const Vec2 wanted = before - Vec2{horizontal ? steps.x : 0, vertical ? steps.y : 0} * kWheelStep;
  SetPosition(wanted - Overshoot(wanted));
  return Position() != before;
}

// --- Each frame

void ScrollView::LateUpdate() {
  if (!content_) return;
  const float seconds = std::min(Time::RealDelta(), kLongestStep);
  Vec2 position = Position();
  if (position != placed_) {  // code or a tween moves it
    velocity_ = {};
    placed_ = position;
  } else if (dragging_ || position != last_) {
    if (seconds > 0)
      velocity_ = Lerp(velocity_, (position - last_) / seconds, std::min(1.f, kVelocityFollow * seconds));
  } else if (const Vec2 over = Overshoot(position); over != Vec2() || velocity_ != Vec2()) {
    Roll(position.x, velocity_.x, over.x, inertia, elastic, seconds);
    Roll(position.y, velocity_.y, over.y, inertia, elastic, seconds);
    Place(position);
  }
  if (position == last_) return;
  last_ = position;
  Guard(this, "scrolled", [&] { scrolled.Fire(position); });
}

}  // namespace sixfold
