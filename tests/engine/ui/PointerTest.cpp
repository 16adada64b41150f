/*
 * Checks how raw touches turn into enter, down, up, click, exit and drag calls, who gets them, and
 * when a quick tap is ignored because the player can't have seen its target yet. Handlers append
 * to one shared string, and Heard() returns and empties it, so an expectation covers just what
 * came since the last look. Step lets a frame pass and delivers what the pointer has queued. The
 * later tests choose between a tap after a pause and an immediate one, which is the very
 * difference they examine.
 */
#include "engine/ui/Pointer.h"

#include <gmock/gmock.h>

#include "engine/ui/TouchTest.h"

namespace sixfold {
namespace {

// Shared by all handlers and emptied in the fixture's constructor, since it outlives a test.
std::string heard;

// Writes down what it hears, and may do something about it.
struct Ear : Component, PointerHandler {
  std::string name;
  std::function<void()> onDown, onUp, onClick;
  bool deaf = false;
  void Hear(const char* what, const std::function<void()>& act = nullptr) {
    // Written down before the action runs, because that may destroy this component or throw.
    heard += name + what + " ";
    if (act) act();
  }
  bool HearsPointer() const override { return !deaf; }
  void OnPointerDown(const PointerEvent&) override { Hear("down", onDown); }
  void OnPointerUp(const PointerEvent&) override { Hear("up", onUp); }
  void OnPointerClick(const PointerEvent&) override { Hear("click", onClick); }
  void OnPointerEnter(const PointerEvent&) override { Hear("enter"); }
  void OnPointerExit(const PointerEvent&) override { Hear("exit"); }
};

struct Puller : Component, DragHandler {
  std::string name = "P.";
  Vec2 way;
  void OnTouched(const PointerEvent&) override { heard += name + "touched "; }
  void OnDragBegin(const PointerEvent&) override { heard += name + "begin "; }
  // Only sums up the way and writes nothing, so the expected texts don't depend on how many moves
  // a drag has.
  void OnDrag(const PointerEvent& event) override { way += event.delta; }
  void OnDragEnd(const PointerEvent&) override { heard += name + "end "; }
  bool OnWheel(Vec2) override { return true; }
};

class PointerTest : public TouchTest {
 protected:
  PointerTest() { heard.clear(); }
  static Ear* Listen(Node* node, const std::string& name) {
    Ear* ear = node->Add<Ear>();
    ear->name = name;
    return ear;
  }
  // Also used just to throw away what came before the part of interest.
  static std::string Heard() { return std::exchange(heard, {}); }
};

TEST_F(PointerTest, ATouchIsHeardInOrderAndItsReleaseWaitsForTheNextFrame) {
  Node* panel = Target(canvas, {0, 0}, {600, 600}, "Panel");
  Listen(panel, "A.");
  Node* button = Target(panel, {0, 0}, {200, 100}, "Button");
  Listen(button, "B.");
  Listen(button, "C.");
  // The topmost node under the finger, but the touch goes up to the nearest node with handlers.
  // Both of the button's handlers hear it in the order they were added, and the panel further up
  // hears nothing.
  Target(button, {0, 0}, {100, 50}, "Label");  // on top, without a handler of its own

  pointer.Down({10, 10});
  // Queued before any frame, and still held back for one: otherwise code that polls Held() would
  // never see so short a touch.
  pointer.Up({10, 10});
  Step();
  EXPECT_EQ(Heard(), "B.enter C.enter B.down C.down ");
  EXPECT_TRUE(Input::PressedNow() && Input::Held() && !Input::ReleasedNow());
  Step();
  EXPECT_EQ(Heard(), "B.up C.up B.click C.click B.exit C.exit ");
  EXPECT_TRUE(!Input::PressedNow() && !Input::Held() && Input::ReleasedNow());
  Step();
  EXPECT_FALSE(Input::ReleasedNow());
  EXPECT_EQ(Heard(), "");
}

TEST_F(PointerTest, AllHandlersOfTheNodeHearTheClickWhateverTheFirstOneDoes) {
  const auto destroy = [](Node* node) { Destroy(node); };
  const auto deactivate = [](Node* node) { node->SetActive(false); };
  const auto fail = [](Node*) { throw std::runtime_error("no such item"); };
  const auto dropSecond = [](Node* node) { Destroy(node->GetAll<Ear>()[1]); };
  // Each action is done by the first handler during the click; the second must hear the click all
  // the same, even when it is the one destroyed.
  for (const auto& act : std::initializer_list<std::function<void(Node*)>>{destroy, deactivate, fail, dropSecond}) {
    const Ref<Node> cell = Target(canvas, {0, 0}, {200, 100}, "Cell");
    Listen(cell.Get(), "A.")->onClick = [&] { act(cell.Get()); };
    Listen(cell.Get(), "B.");
    Press({0, 0});
    Heard();
    Release({0, 0});
    // Compares only the beginning, as what follows the clicks may differ between the actions.
    EXPECT_TRUE(Heard().starts_with("A.up B.up A.click B.click "));
    Destroy(cell.Get());
    Step();
  }
  // An exception is logged with the node's path and the event, and doesn't stop the other
  // handlers. The count of one shows that the other three actions log no error.
  EXPECT_TRUE(Log::Has("Main/Cell OnPointerClick: no such item"));
  EXPECT_EQ(Log::ErrorCount(), 1);
}

TEST_F(PointerTest, NoClickFollowsWhenTheNodeWentWithTheRelease) {
  Node* cell = Target(canvas, {0, 0}, {200, 100}, "Cell");
  // With the node gone on release, neither click nor exit follows.
  Listen(cell, "A.")->onUp = [&] { Destroy(cell); };
  Tap({0, 0});
  EXPECT_EQ(Heard(), "A.enter A.down A.up ");
}

TEST_F(PointerTest, AClickIsPressAndReleaseOnTheSameNode) {
  Listen(Target(canvas, {-200, 0}, {200, 100}, "A"), "A.");
  Listen(Target(canvas, {200, 0}, {200, 100}, "B"), "B.");
  Press({-200, 0});
  // Between the two nodes, which end at -100 and begin at 100. The release is told to the node
  // that was pressed, not to the one now under the finger, and neither gets a click.
  MoveTo({0, 0});
  MoveTo({200, 0});
  Release({200, 0});
  EXPECT_EQ(Heard(), "A.enter A.down A.exit B.enter A.up B.exit ");

  Press({-200, 0});
  MoveTo({0, 0});
  Release({-200, 0});
  EXPECT_EQ(Heard(), "A.enter A.down A.exit A.enter A.up A.click A.exit ") << "the finger came back";

  Press({-200, 0});
  // Covers the node without having a handler. The next frame tells the exit although the finger
  // hasn't moved, and the release then makes no click.
  Target(canvas, {0, 0}, {1000, 1000}, "Popup");
  Step();
  Release({-200, 0});
  EXPECT_EQ(Heard(), "A.enter A.down A.exit A.up ") << "something has opened between finger and node";
}

TEST_F(PointerTest, ADragCancelsTheClickAndGoesToTheNearestWhoWantsIt) {
  Node* list = Target(canvas, {0, 0}, {600, 600}, "List");
  Puller* puller = list->Add<Puller>();
  Listen(Target(list, {0, 0}, {600, 600}, "Cell"), "A.");
  Press({0, 0});
  // 15 is still within what counts as a tap, while 40 starts the drag: the cell gets its up at
  // once, without a click, and the exit only when the finger lifts.
  MoveTo({0, 15});
  Release({0, 15});
  EXPECT_EQ(Heard(), "A.enter A.down P.touched A.up A.click A.exit ") << "no finger is quite still";

  Press({0, 0});
  MoveTo({0, 15});
  MoveTo({0, 40});
  EXPECT_EQ(Heard(), "A.enter A.down P.touched A.up P.begin ");
  MoveTo({0, 100});
  Release({0, 120});
  EXPECT_EQ(Heard(), "P.end A.exit ");
  // Counted from the last place before the drag began: 25 + 60 + 20, with the move that began it
  // and the one in the release included.
  EXPECT_EQ(puller->way, Vec2(0, 105));
}

TEST_F(PointerTest, WhoHearsATouch) {
  struct Case {
    const char* what;
    std::function<void(Node& under, Node& panel, Node& button)> change;
    const char* hears;
  };
  // All three nodes cover the same area, with the button inside the panel and the panel above the
  // other. A group that refuses input still swallows the tap, so nobody hears it, whereas one that
  // doesn't block taps lets it through to what lies below.
  const Case cases[] = {
      {"nothing special", [](Node&, Node&, Node&) {}, "button"},
      {"a canvas without hit tests", [](Node&, Node& panel, Node&) { panel.Add<Canvas>()->SetHitTests(false); },
       "under"},
      {"a group that lets taps through",
       [](Node&, Node& panel, Node&) { panel.Add<CanvasGroup>()->SetBlocksTaps(false); }, "under"},
      {"a group that refuses input",
       [](Node&, Node& panel, Node&) { panel.Add<CanvasGroup>()->SetInteractable(false); }, ""},
      {"a group that refuses input, below a handler",
       [](Node&, Node&, Node& button) { button.Add<CanvasGroup>()->SetInteractable(false); }, ""},
      {"a disabled handler", [](Node&, Node&, Node& button) { button.Get<Ear>()->SetEnabled(false); }, "panel"},
      {"a handler that does not listen", [](Node&, Node&, Node& button) { button.Get<Ear>()->deaf = true; }, "panel"},
      {"no tap target", [](Node&, Node&, Node& button) { button.Get<Image>()->SetTapTarget(false); }, "panel"},
      {"an inactive node", [](Node&, Node& panel, Node&) { panel.SetActive(false); }, "under"},
  };
  for (const Case& c : cases) {
    Node* under = Target(canvas, {0, 0}, {400, 400}, "Under");
    Node* panel = Target(canvas, {0, 0}, {400, 400}, "Panel");
    Node* button = Target(panel, {0, 0}, {400, 400}, "Button");
    for (Node* node : {under, panel, button}) node->Add<Ear>();
    std::string who;
    for (Node* node : {under, panel, button}) node->Get<Ear>()->onClick = [&who, node] { who += node->name; };
    c.change(*under, *panel, *button);
    Tap({0, 0});
    // The names are joined, so a second listener to the same tap would spoil the match. Case is
    // ignored because node names are capitalized.
    EXPECT_TRUE(EqualsIgnoreCase(who, c.hears)) << c.what << ": " << who;
    Destroy(under), Destroy(panel);
  }
}

TEST_F(PointerTest, PolledInputKnowsOfTouchesAnywhereAndOfALostRelease) {
  // No node is there; polling reports the touch all the same.
  Press({500, -900});
  EXPECT_TRUE(Input::PressedNow());
  EXPECT_EQ(Input::Position(), Vec2(500, -900));
  Step();
  EXPECT_TRUE(!Input::PressedNow() && Input::Held());

  Listen(Target(canvas, {0, 0}, {200, 100}, "A"), "A.");
  // The touch from above is still down and the next press again comes without a release. A lost
  // touch ends with up and exit but no click; only the last press is properly released and clicks.
  Press({0, 0});
  Press({0, 0});
  Release({0, 0});
  EXPECT_EQ(Heard(), "A.enter A.down A.up A.exit A.enter A.down A.up A.click A.exit ");
  EXPECT_FALSE(Input::Held());
  // A release without a press isn't reported.
  Release({0, 0});
  EXPECT_FALSE(Input::ReleasedNow());
}

// --- Quick taps

class QuickTapsTest : public PointerTest {
 protected:
  // Taps as a finger does, where Tap stands for one after a pause.
  void TapSoon(Vec2 at) {
    // A bare Down in place of Press, so that no pause comes before the touch.
    pointer.Down(at), Step();
    Release(at);
    Step(5);
  }
  // Panels all cover the same place, so a new one lies over the older ones and under the same
  // finger.
  Node* Panel(const char* name) { return Target(canvas, {0, 0}, {800, 800}, name); }
  Ear* Button(Node* panel, const char* name, Vec2 at = {}) {
    return Listen(Target(panel, at, {200, 100}, name), panel->name + name + ".");
  }
};

TEST_F(QuickTapsTest, ADoubleTapIsOneTapAndAQuestionIsNotAnsweredUnread) {
  struct Case {
    const char* what;
    bool hasToBeRead;
    double pause, hearsAfter;  // in seconds from the first tap's release
  };
  // Taps 0.1 seconds apart are refused until about 0.45, while a pause of 0.2 is enough for the
  // first one. If the panel has to be read, taps every 0.2 are refused until about 1.3, but a
  // single pause of 0.35 is accepted at once.
  for (const auto& [what, hasToBeRead, pause, hearsAfter] : {Case{"a drumming finger", false, 0.1, 0.45},
                                                             {"a brisk one", false, 0.2, 0.2},
                                                             {"a brisk one at a question", true, 0.2, 1.3},
                                                             {"one that has read the question", true, 0.35, 0.35}}) {
    SCOPED_TRACE(what);
    Button(Panel("Shop"), "Buy")->onClick = [&, hasToBeRead] {
      Node* next = Panel("Next");
      if (hasToBeRead) next->Add<ReadFirst>();
      Button(next, "Yes");
    };
    Tap({0, 0});
    const double start = Time::RealNow();
    EXPECT_EQ(Heard(), "ShopBuy.enter ShopBuy.down ShopBuy.up ShopBuy.click ShopBuy.exit ");
    // Moves on by 2 with each tap and stays below 40, inside the button's half height of 50.
    for (float y = 0; heard.empty() && y < 40; y += 2) {
      // One frame less, because the Step after Down makes up the pause.
      Step(int(pause * 60) - 1);
      pointer.Down({0, y}), Step();
      if (!heard.empty()) EXPECT_NEAR(Time::RealNow() - start, hearsAfter, 0.05);
      Release({0, y});
    }
    EXPECT_EQ(Heard(), "NextYes.enter NextYes.down NextYes.up NextYes.click NextYes.exit ");
    // A copy, as destroying the panels may change the canvas's children.
    for (Node* panel : std::vector(canvas->Children())) Destroy(panel);
    Step();
  }
}

TEST_F(QuickTapsTest, ACalmFingerAnswersNoQuestionThatHasJustComeUpByItself) {
  Button(Panel("Fight"), "Skill");
  Tap({0, 0});
  Step(30);
  // Comes up without a tap, half a second after the last one. A tap a few frames later can't be an
  // answer to it, but after 24 more frames it can.
  Node* defeat = Panel("Defeat");
  defeat->Add<ReadFirst>();
  Button(defeat, "Leave");
  Step(5);
  Heard();
  TapSoon({0, 0});
  EXPECT_EQ(Heard(), "");
  Step(24);
  TapSoon({0, 0});
  EXPECT_TRUE(Heard().ends_with("DefeatLeave.click DefeatLeave.exit "));
}

TEST_F(QuickTapsTest, ATapDuringALongFrameCameBeforeAnythingCouldBeSeen) {
  Button(Panel("Shop"), "Buy")->onClick = [this] { Button(Panel("Question"), "Yes"); };
  pointer.Down({0, 0}), Step();
  Release({0, 0});
  Heard();
  // Press and release both fall into one frame of half a second. By the clock that is longer than
  // the pauses accepted above, but no picture of the question has been shown in between.
  pointer.Down({0, 0}), pointer.Up({0, 0});
  world.Step(0.5);
  Step(5);
  EXPECT_EQ(Heard(), "");
}

TEST_F(QuickTapsTest, ADoubleTapAtWhatWasThereAllTheTimeIsHeard) {
  struct Case {
    const char* what;
    float first, second;
    size_t newItem;  // in a new cell; 0: the old cell stays
    const char* hears;
  };
  // Plus covers y from -50 to 50 and Minus from 50 to 150. At 60 the finger is on Minus, which
  // hears it if Plus has stayed, but not once Plus shows another item. A first tap at 160 hits
  // neither of them.
  for (const auto& [what, first, second, newItem, hears] :
       {Case{"the same button", 40, 40, 0, "ListPlus"},
        {"a cell that the list has filled anew", 40, 40, 1, "ListPlus"},
        {"not one that shows another item now", 40, 40, 2, ""},
        {"nor its rim", 40, 60, 2, ""},
        {"nor its other end", 40, -40, 2, ""},
        {"its neighbour", 40, 60, 0, "ListMinus"},
        {"one that the first tap missed", 160, 140, 0, "ListMinus"}}) {
    Node* list = Panel("List");
    // The id tells which item a cell shows: a new node with the same id counts as the same cell,
    // one with another id as something not yet seen.
    const auto fill = [&](size_t item) { Button(list, "Plus")->GetNode().Add<ListItem>()->id = item; };
    fill(1);
    Button(list, "Minus", {0, 100});
    Tap({0, first});
    // Destroys first, so that Find can't hit the new cell of the same name.
    if (newItem) Destroy(list->Find("Plus")), fill(newItem);
    Heard();
    TapSoon({0, second});
    const std::string name = hears, now = Heard();
    EXPECT_TRUE(name.empty() ? now.empty() : now.find(name + ".click") != now.npos) << what << ": " << now;
    Destroy(list);
  }
}

TEST_F(QuickTapsTest, ADoubleTapBuysOnce) {
  int bought = 0;
  Ear* buy = Button(Panel("Shop"), "Buy");
  buy->GetNode().Add<ReadFirst>();
  buy->onClick = [&] { ++bought; };
  Tap({0, 0});
  TapSoon({0, 0});
  EXPECT_EQ(bought, 1);
  // Ten more frames before each tap are enough to make it a wish of its own, so three taps buy
  // three more.
  for (int more = 0; more < 3; ++more) Step(10), TapSoon({0, 0});
  EXPECT_EQ(bought, 4) << "who wants more taps on";
}

TEST_F(QuickTapsTest, ATapThatIsNotHeardMayStillBeginADrag) {
  Button(Panel("Shop"), "Buy");
  TapSoon({0, 0});
  Heard();
  Node* list = Panel("List");
  Puller* puller = list->Add<Puller>();
  Button(list, "Cell");
  // Too soon to click the cell, which hears nothing at all, but the list around it still gets the
  // touch and its drag: 40 up and 30 back make 10.
  pointer.Down({0, 0}), Step();
  MoveTo({0, 40});
  MoveTo({0, 10});
  Release({0, 10});
  EXPECT_EQ(Heard(), "P.touched P.begin P.end ");
  EXPECT_EQ(puller->way, Vec2(0, 10));
  TapSoon({0, 0});
  EXPECT_TRUE(Heard().ends_with("ListCell.click ListCell.exit ")) << "who drags the list has seen it";
}

TEST_F(QuickTapsTest, WhoTurnsTheWheelHasSeenTheList) {
  Node* list = Panel("List");
  list->Add<Puller>();
  const auto show = [&](size_t item) { Button(list, "Cell")->GetNode().Add<ListItem>()->id = item; };
  show(1);
  Tap({0, 0});
  // Another item in the same place, for which a quick tap would be ignored in the test above. The
  // turn of the wheel in between makes it count as seen.
  Destroy(list->Find("Cell")), show(2);
  pointer.Scroll({0, 0}, {0, -1}), Step();
  Heard();
  TapSoon({0, 0});
  EXPECT_TRUE(Heard().ends_with("ListCell.click ListCell.exit "));
}

}  // namespace
}  // namespace sixfold
