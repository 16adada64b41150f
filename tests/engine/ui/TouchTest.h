// A canvas that a test touches, frame by frame.
#pragma once
#include "engine/assets/Template.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/UiTest.h"

namespace sixfold {

class TouchTest : public UiTest {
 protected:
  // Touches queued by Press, MoveTo and Release are handed out by this step, which is why those
  // helpers end with a Step.
  TouchTest() {
    world.AddStep(FrameStep::Input, [this] { pointer.Dispatch(); });
    world.AddStep(FrameStep::Layout, RunMarkedLayout);
  }

  static Node* Target(Node* parent, Vec2 at, Vec2 size, const char* name) {
    return &Paint(parent, at, size, kWhite, name)->GetNode();
  }
  // Wakes with its references bound, as from a template.
  template <class T>
  static T* AddBound(Node* node) {
    // Inactive while T is added, as it would otherwise wake before BindReferences has run. The
    // node ends active even if it wasn't before.
    node->SetActive(false);
    T* added = node->Add<T>();
    BindReferences(*added);
    node->SetActive(true);
    return added;
  }

  void Step(int frames = 1) {
    while (frames-- > 0) world.Step();
  }
  void Press(Vec2 at) {  // after a pause
    pointer.ForgetTaps();
    pointer.Down(at), Step();
  }
  void MoveTo(Vec2 at) { pointer.Move(at), Step(); }
  void Release(Vec2 at) { pointer.Up(at), Step(); }
  void Tap(Vec2 at) {
    Press(at);
    Release(at);
  }
  // Leaves the finger down, so a test can look around before it calls Release. From 0 to 100 in
  // ten frames moves by 10 each.
  void Drag(Vec2 from, Vec2 to, int frames = 10) {
    Press(from);
    for (int i = 1; i <= frames; ++i) MoveTo(Lerp(from, to, float(i) / float(frames)));
  }

  PointerSystem pointer;
};

}  // namespace sixfold
