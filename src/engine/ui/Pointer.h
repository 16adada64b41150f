// Touches: how components hear them, and what can be polled.
#pragma once
#include "engine/core/Node.h"

namespace sixfold {

struct PointerEvent {
  Vec2 position;       // screen point, see Screen
  Vec2 pressPosition;  // where the press began
  Vec2 delta;          // since the last event
  Ref<Node> pressed;   // the node under the press
};

// Implemented by components that hear the pointer. The topmost tap target takes the pointer, the nearest ancestor with
// a handler gets the event, and all handlers on that node hear it. A touch enters when it goes down and leaves with its
// release: enter → down … up → click → exit. Where a canvas group refuses input, nobody hears anything.
class PointerHandler {
 public:
  virtual ~PointerHandler() = default;
  // False: as if it were no handler at present. Who looks for all that can be touched asks, too.
  virtual bool HearsPointer() const { return true; }
  virtual void OnPointerDown(const PointerEvent&) {}
  virtual void OnPointerUp(const PointerEvent&) {}
  virtual void OnPointerClick(const PointerEvent&) {}  // press and release on the same node
  virtual void OnPointerEnter(const PointerEvent&) {}
  virtual void OnPointerExit(const PointerEvent&) {}
};

// Hears drags that begin on its node or below it. When one starts, the pressed node hears up and gets no click.
class DragHandler {
 public:
  static constexpr float kDragDistance = 24;  // a finger that taps is not quite still

  virtual ~DragHandler() = default;
  virtual void OnTouched(const PointerEvent&) {}  // pressed, on its node or below; maybe no drag follows
  // Asked at each move until somebody takes the drag, the nearest first.
  virtual bool WantsDrag(const PointerEvent& event) {
    return (event.position - event.pressPosition).Length() >= kDragDistance;
  }
  virtual void OnDragBegin(const PointerEvent&) {}
  virtual void OnDrag(const PointerEvent&) {}
  virtual void OnDragEnd(const PointerEvent&) {}
  virtual bool OnWheel(Vec2 steps) { return (void)steps, false; }  // false: not moved, whoever lies above may be
};

// The primary button or first touch, for the whole frame and whatever lies under it. A mouse is one touch.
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

  // The topmost tap target at a point, or none: canvases, groups and masks respected.
  Node* HitTest(Vec2 screen) const;

 private:
  friend class Input;
  struct Body;
  std::unique_ptr<Body> body_;
};

}  // namespace sixfold
