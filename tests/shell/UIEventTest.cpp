/*
 * Taps, holds and drags on one image and compares the order in which its listener's callbacks are
 * told, written down as a row of words. Time advances only by steps of a frame, so the half second
 * of a long press can be approached from both sides.
 */
#include "engine/ui/TouchTest.h"
#include "shell/ui/UIEventManager.h"

namespace sixfold {
namespace {

class UIEventTest : public TouchTest {
 protected:
  // The image reaches from -200 to 200, so the point (500, 0) used later lies outside it.
  UIEventTest() : image(Target(canvas, {0, 0}, {400, 400}, "Image")), event(UIEventManager::GetListener(*image)) {
    event->onPointerDown = Write("down ");
    event->onPointerUp = Write("up ");
    event->onClick = Write("click ");
    event->onPointerEnter = Write("enter ");
    event->onPointerExit = Write("exit ");
    event->onLongPress = Write("long ");
  }
  Util::VoidDelegate Write(std::string what) {
    return [this, what](Node* go, const PointerEvent* data) {
      EXPECT_EQ(go, image);
      // A long press comes from time passing and not from a pointer event, so it is the only
      // callback without data.
      EXPECT_EQ(data == nullptr, what == "long ");
      heard += what;
    };
  }
  std::string Heard() { return std::exchange(heard, {}); }
  Node* image;
  Ref<UIEvent> event;
  std::string heard;
};

TEST_F(UIEventTest, ALongPressIsToldOnceAndSwallowsTheClick) {
  Tap({0, 0});
  EXPECT_EQ(Heard(), "enter down up click exit ");
  Press({0, 0});
  // 28 frames are about 0.47 s. The 60 that follow go well past the limit, where a second report
  // would show if the press were not told just once.
  Step(28);
  EXPECT_EQ(Heard(), "enter down ") << "not yet half a second";
  Step(60);
  Release({0, 0});
  EXPECT_EQ(Heard(), "long up exit ");
  Tap({0, 0});
  EXPECT_EQ(Heard(), "enter down up click exit ");
}

TEST_F(UIEventTest, LeavingOrDeactivationEndsThePress) {
  Press({0, 0});
  MoveTo({500, 0});
  Step(60);
  EXPECT_EQ(Heard(), "enter down exit ");
  Release({500, 0});
  // Throws away what the release outside has written, so the next check starts empty.
  Heard();

  Press({0, 0});
  image->SetActive(false);
  Release({0, 0});
  image->SetActive(true);  // as a pool does
  // A second passes with the image active again. If the old press had survived the deactivation, a
  // long press would be heard here.
  Step(60);
  EXPECT_EQ(Heard(), "enter down ");
}

TEST_F(UIEventTest, ACallbackMayReplaceItselfFailOrEndTheObject) {
  event->onClick = [&](Node*, const PointerEvent*) {
    // Replaces the very function that is running, which must nevertheless live to its end: the
    // next line still uses what it captured.
    event->onClick = Write("second ");
    heard += "first ";
  };
  event->onLongPress = [](Node*, const PointerEvent*) { throw std::runtime_error("no such skill"); };
  Tap({0, 0});
  Tap({0, 0});
  EXPECT_EQ(Heard(), "enter down up first exit enter down up second exit ");
  Press({0, 0});
  Step(90);
  Release({0, 0});
  // The exception ends up in the log, once, and does not break off the handling of the touch.
  EXPECT_EQ(Log::ErrorCount(), 1);
  Heard();
  // The object ends in the middle of its own tap, so the exit that would follow the click is not
  // told any more.
  event->onClick = [](Node* go, const PointerEvent*) { Destroy(go); };
  Tap({0, 0});
  EXPECT_FALSE(event);
  EXPECT_EQ(Heard(), "enter down up ");
}

TEST_F(UIEventTest, AnObjectKeepsItsListenerUnlessMoreAreAdded) {
  EXPECT_EQ(UIEventManager::GetListener(*image), event.Get());
  UIEvent* other = UIEventManager::AddListener(*image);
  EXPECT_NE(other, event.Get());
  other->onClick = Write("other ");
  // Clears the callbacks of this listener only; the second one on the same object keeps its own.
  event->ClearAllCallbacks();
  Tap({0, 0});
  EXPECT_EQ(Heard(), "other ");
}

}  // namespace
}  // namespace sixfold
