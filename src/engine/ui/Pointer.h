// Pointer input: handler interfaces for components, and state that can be polled.
#pragma once
#include "engine/core/Node.h"

namespace sixfold {

struct PointerEvent {
  Vec2 position;       // screen point, see Screen
  Vec2 pressPosition;  // where the press began
  Vec2 delta;          // since the last event
  Ref<Node> pressed;   // the node under the press
};

// Implemented by components that handle the pointer. The topmost tap target is hit, and the event goes to all handlers
// on the nearest ancestor that has one. A touch produces enter → down … up → click → exit. No events are delivered
// under a canvas group that isn't interactable.
class PointerHandler {
 public:
  virtual ~PointerHandler() = default;
  // Return false to be skipped as a handler for now. Code that searches for touchable nodes checks this too.
  virtual bool HearsPointer() const { return true; }
  virtual void OnPointerDown(const PointerEvent&) {}
  virtual void OnPointerUp(const PointerEvent&) {}
  virtual void OnPointerClick(const PointerEvent&) {}  // press and release on the same node
  virtual void OnPointerEnter(const PointerEvent&) {}
  virtual void OnPointerExit(const PointerEvent&) {}
};

// Handles drags that begin on its node or below it. When a drag starts, the pressed node gets the up event but no
// click.
class DragHandler {
 public:
  static constexpr float kDragDistance = 24;  // smaller movements still count as a tap

  virtual ~DragHandler() = default;
  virtual void OnTouched(const PointerEvent&) {}  // a press on its node or below; a drag may not follow
  // Called on each move, nearest handler first, until one takes the drag.
  virtual bool WantsDrag(const PointerEvent& event) {
    return (event.position - event.pressPosition).Length() >= kDragDistance;
  }
  virtual void OnDragBegin(const PointerEvent&) {}
  virtual void OnDrag(const PointerEvent&) {}
  virtual void OnDragEnd(const PointerEvent&) {}
  virtual bool OnWheel(Vec2 steps) { return (void)steps, false; }  // return false to pass it on to the ancestors
};

// Marks a node with all below it as something to read before it is pressed, because it costs something or can't be
// taken back. Where it comes up under a tapping finger, it hears a tap after a pause of 0.3 s, or after a second of
// tapping. What comes up by itself is not pressed in its first 0.3 s there, however calm the finger. It hears a double
// tap as one tap, so nobody pays twice by accident. Disable it while nothing is at stake.
class ReadFirst : public Component {
 public:
  double ShownSince() const { return shownSince; }  // real time

 protected:
  void OnEnable() override;

 private:
  double shownSince = 0;
};

// On a list's cell: a number for what it shows. All cells of a list have one path, and are often filled anew by the tap
// on one of them: a double tap doesn't press what shows something else by now.
class ListItem : public Component {
 public:
  size_t id = 0;
};

// The state of the primary button or first touch in this frame, regardless of what it hits and whether that hears it. A
// mouse counts as one touch.
class Input {
 public:
  static bool PressedNow();  // went down in this frame
  static bool ReleasedNow();
  static bool Held();
  static Vec2 Position();  // screen point
};

// Hands the window's events to the handlers. One for each world.
class PointerSystem {
 public:
  PointerSystem();
  ~PointerSystem();
  PointerSystem(const PointerSystem&) = delete;
  static PointerSystem& Get();

  // Queued for the next frame. The button changes once a frame: a release never arrives in the frame of its press.
  void Down(Vec2 screen);
  void Move(Vec2 screen);
  void Up(Vec2 screen);
  void Scroll(Vec2 screen, Vec2 steps);  // the mouse wheel
  void Dispatch();                       // the frame's input step, after the window's events were queued
  void ForgetTaps();                     // the next tap counts as the first at its place, however soon it comes

  // The topmost tap target at a point, or null: canvases, groups and masks respected.
  Node* HitTest(Vec2 screen) const;

 private:
  friend class Input;
  struct Body;
  std::unique_ptr<Body> body_;
};

}  // namespace sixfold
