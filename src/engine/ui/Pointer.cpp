#include "engine/ui/Pointer.h"

#include <optional>

#include "engine/core/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Renderer.h"

namespace sixfold {
namespace {

PointerSystem* current = nullptr;

PointerHandler* HandlerIn(Component* c) {
  auto* handler = c->Live() ? dynamic_cast<PointerHandler*>(c) : nullptr;
  return handler && handler->HearsPointer() ? handler : nullptr;
}

// The nearest node with a handler, from the touched one upwards.
Node* HandlerNode(Node* touched) {
  for (Node* node = touched; node; node = node->Parent())
    if (std::ranges::any_of(node->Components(), HandlerIn)) return CanvasGroup::Accepts(*node) ? node : nullptr;
  return nullptr;
}

using Callback = void (PointerHandler::*)(const PointerEvent&);

// All handlers of the node hear it, whatever the first ones do to the node.
void Send(Node* node, const char* what, Callback callback, const PointerEvent& event) {
  if (!node) return;
  std::vector<std::pair<Component*, PointerHandler*>> all;
  for (Component* c : node->Components())
    if (PointerHandler* handler = HandlerIn(c)) all.emplace_back(c, handler);
  for (const auto& [c, handler] : all) Guard(c, what, [&] { (handler->*callback)(event); });
}

// The drag handlers from the touched node upwards, until one answers yes.
template <class F>
Component* AskDragHandlers(Node* touched, const char* what, F&& ask) {
  for (Node* node = touched; node; node = node->Parent()) {
    for (Component* c : std::vector(node->Components())) {
      auto* handler = c->Live() ? dynamic_cast<DragHandler*>(c) : nullptr;
      bool yes = false;
      if (handler && CanvasGroup::Accepts(*node)) Guard(c, what, [&] { yes = ask(*handler); });
      if (yes) return c;
    }
  }
  return nullptr;
}

// A double tap is one tap: its second half presses only what the first one hit, and not what has come up under the
// finger since. What has to be read first ignores quick taps for longer, and the second half even of its own.
class QuickTaps {
 public:
  // Whether the node hears this press. It is null if the press hits nothing.
  bool Allow(Node* node, Vec2 at) {
    const auto* mark = node ? node->GetAbove<ReadFirst>() : nullptr;
    const bool hasToBeRead = mark && mark->Enabled();
    const Target target(node);
    const bool isSame = target.IsAs(pressed_);
    const Limits& limits = hasToBeRead && !isSame ? kToRead : kDoubleTap;
    const double now = Time::RealNow();
    const double seen = hasToBeRead && !isSame ? std::max(released_, mark->ShownSince()) : released_;
    const bool isSoon = now - seen < limits.pause || Time::Frame() - releasedIn_ < kFramesToSee;
    if (node && isSoon && at_ && IsOnePlace(node, at) && (isSame ? hasToBeRead : !StillShowsPressed())) {
      if (!ignoringSince_) ignoringSince_ = now;
      if (now - *ignoringSince_ < limits.longest) return false;
    }
    pressed_ = target, at_ = at;
    ignoringSince_.reset();
    return true;
  }
  void Release() { released_ = Time::RealNow(), releasedIn_ = Time::Frame(); }
  void Forget() { at_.reset(); }

 private:
  // In seconds: a tap after `pause` is a new one, and who taps on is ignored for `longest`.
  struct Limits {
    double pause, longest;
  };
  static constexpr Limits kDoubleTap{0.15, 0.25}, kToRead{0.3, 1};
  static constexpr int kFramesToSee = 3;  // a tap during a long frame comes long after the last one
  static constexpr float kOnePlace = 60;  // the middles of two buttons are farther apart

  struct Target {
    Target() = default;
    explicit Target(Node* node) : path(node ? node->Path() : "") {
      if (const auto* shown = node ? node->GetAbove<ListItem>() : nullptr) item = shown->id;
      for (; node && !node->Get<Canvas>(); node = node->Parent()) panel = node;
    }
    // The same one, even if made anew, as a list's cells are.
    bool IsAs(const Target& other) const { return path == other.path && panel == other.panel && item == other.item; }
    std::string path;
    size_t item = 0;
    Ref<Node> panel;
  };

  // A finger doesn't hit one point twice: what covers the last tap's place now is one place with it, however large.
  bool IsOnePlace(const Node* node, Vec2 at) const {
    return (at - *at_).Length() < kOnePlace || HandlerNode(current->HitTest(*at_)) == node;
  }
  // Then the player aims at its neighbour.
  bool StillShowsPressed() const { return Target(HandlerNode(current->HitTest(*at_))).IsAs(pressed_); }

  Target pressed_;          // by the last tap that was heard
  std::optional<Vec2> at_;  // where that was
  double released_ = 0;
  int64_t releasedIn_ = 0;  // frame
  std::optional<double> ignoringSince_;
};

}  // namespace

struct PointerSystem::Body {
  enum class Kind { Down, Move, Up, Wheel };
  struct Queued {
    Kind kind;
    Vec2 position, steps;
  };
  std::vector<Queued> queue;
  Vec2 position, pressPosition;
  bool held = false, pressedNow = false, releasedNow = false, dragging = false;
  Ref<Node> touched;       // the tap target under the press
  Ref<Node> pressed;       // its node with handlers; none once a drag has begun
  Ref<Node> over;          // the node with handlers that lies under the pointer now
  Ref<Component> dragged;  // who takes the drag
  QuickTaps taps;
  bool ignored = false;  // a quick tap that nobody hears; it may still become a drag

  PointerEvent Event(Vec2 delta = {}) const { return {position, pressPosition, delta, touched}; }
  Node* Under() const;
  void Hover(Node* node);
  void Press(Vec2 at);
  void Move(Vec2 at);
  void Release(bool click);
  void Drag(const char* what, void (DragHandler::*callback)(const PointerEvent&), Vec2 delta = {});
};

// A pressed button shrinks a little, and a finger on its rim stays on it.
Node* PointerSystem::Body::Under() const {
  constexpr float kRim = 0.05f;
  if (ignored) return nullptr;
  Node* node = HandlerNode(current->HitTest(position));
  const Node* held = pressed.Get();
  if (!held || node == held || held->Destroyed()) return node;
  const Vec2 center = Screen::FromWorld(held->WorldTransform().Apply(held->LocalRect().Center()));
  Node* within = HandlerNode(current->HitTest(Lerp(position, center, kRim)));
  return within == held ? within : node;
}

void PointerSystem::Body::Hover(Node* node) {
  Node* left = over.Get();
  if (node == left) return;
  over = node;
  Send(left, "OnPointerExit", &PointerHandler::OnPointerExit, Event());
  Send(node, "OnPointerEnter", &PointerHandler::OnPointerEnter, Event());
}

void PointerSystem::Body::Press(Vec2 at) {
  if (held) Release(false);  // the window has swallowed one
  held = pressedNow = true;
  position = pressPosition = at;
  touched = current->HitTest(at);
  Node* hit = HandlerNode(touched.Get());
  ignored = !taps.Allow(hit, at);
  pressed = ignored ? nullptr : hit;
  Hover(pressed.Get());
  Send(pressed.Get(), "OnPointerDown", &PointerHandler::OnPointerDown, Event());
  AskDragHandlers(touched.Get(), "OnTouched", [&](DragHandler& handler) { return handler.OnTouched(Event()), false; });
}

void PointerSystem::Body::Move(Vec2 at) {
  const Vec2 delta = at - position;
  position = at;
  if (!held || delta == Vec2()) return;
  if (!dragging) {
    if (ignored && (at - pressPosition).Length() < DragHandler::kDragDistance) return;
    const PointerEvent event = Event(delta);
    dragged =
        AskDragHandlers(touched.Get(), "WantsDrag", [&](DragHandler& handler) { return handler.WantsDrag(event); });
    if (!dragged) return;
    dragging = true;
    Node* cancelled = pressed.Get();
    pressed = nullptr;
    Send(cancelled, "OnPointerUp", &PointerHandler::OnPointerUp, event);
    Drag("OnDragBegin", &DragHandler::OnDragBegin, delta);
  }
  Drag("OnDrag", &DragHandler::OnDrag, delta);
}

void PointerSystem::Body::Release(bool click) {
  Node* under = Under();
  Hover(under);
  held = false;
  releasedNow = true;
  dragging ? taps.Forget() : taps.Release();
  Node* up = std::exchange(pressed, nullptr).Get();
  Send(up, "OnPointerUp", &PointerHandler::OnPointerUp, Event());
  if (click && up == under) Send(up, "OnPointerClick", &PointerHandler::OnPointerClick, Event());
  Drag("OnDragEnd", &DragHandler::OnDragEnd);
  dragged = nullptr, dragging = false;
  Hover(nullptr);
  touched = nullptr;
}

void PointerSystem::Body::Drag(const char* what, void (DragHandler::*callback)(const PointerEvent&), Vec2 delta) {
  Component* c = dragged.Get();
  if (c && c->Live()) Guard(c, what, [&] { (dynamic_cast<DragHandler*>(c)->*callback)(Event(delta)); });
}

// --- The queue

PointerSystem::PointerSystem() : body_(std::make_unique<Body>()) { current = this; }
PointerSystem::~PointerSystem() {
  if (current == this) current = nullptr;
}
PointerSystem& PointerSystem::Get() { return *current; }

void PointerSystem::Down(Vec2 screen) { body_->queue.push_back({Body::Kind::Down, screen, {}}); }
void PointerSystem::Up(Vec2 screen) { body_->queue.push_back({Body::Kind::Up, screen, {}}); }
void PointerSystem::Scroll(Vec2 screen, Vec2 steps) { body_->queue.push_back({Body::Kind::Wheel, screen, steps}); }
void PointerSystem::Move(Vec2 screen) {
  auto& queue = body_->queue;
  if (!queue.empty() && queue.back().kind == Body::Kind::Move)
    queue.back().position = screen;
  else
    queue.push_back({Body::Kind::Move, screen, {}});
}

void PointerSystem::ForgetTaps() { body_->taps.Forget(); }

void PointerSystem::Dispatch() {
  Body& body = *body_;
  body.pressedNow = body.releasedNow = false;
  while (!body.queue.empty()) {
    const Body::Queued next = body.queue.front();
    const bool button = next.kind == Body::Kind::Down || next.kind == Body::Kind::Up;
    if (button && (body.pressedNow || body.releasedNow)) break;
    body.queue.erase(body.queue.begin());
    switch (next.kind) {
      case Body::Kind::Down:
        body.Press(next.position);
        break;
      case Body::Kind::Up:
        body.Move(next.position);
        if (body.held) body.Release(true);
        break;
      case Body::Kind::Move:
        body.Move(next.position);
        break;
      case Body::Kind::Wheel:
        if (AskDragHandlers(HitTest(next.position), "OnWheel",
                            [&](DragHandler& handler) { return handler.OnWheel(next.steps); }))
          ForgetTaps();  // whoever scrolls a list has seen it
        break;
    }
  }
  if (body.held) body.Hover(body.Under());  // also when not the finger has moved, but what lies under it
}

Node* PointerSystem::HitTest(Vec2 screen) const { return sixfold::HitTest(World::Get(), screen); }

void ReadFirst::OnEnable() { shownSince = Time::RealNow(); }

// --- Polled

bool Input::PressedNow() { return current && current->body_->pressedNow; }
bool Input::ReleasedNow() { return current && current->body_->releasedNow; }
bool Input::Held() { return current && current->body_->held; }
Vec2 Input::Position() { return current ? current->body_->position : Vec2(); }

}  // namespace sixfold
