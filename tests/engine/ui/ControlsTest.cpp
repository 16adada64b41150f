/*
 * Drives buttons, sliders, scroll views and text fields with simulated fingers, keys and wheel
 * turns, and checks what they show, hold and tell their listeners. The fixtures build a small node
 * tree on the canvas, attach the control last and then let frames pass, since much of what is
 * tested (springing back, inertia, quick taps) depends on time. Listeners write into strings,
 * counters or vectors, so that a missing, doubled or misplaced call shows up as a wrong sum or
 * order. Several tests carry state from one step to the next, so their lines can't be reordered
 * freely.
 */
#include "engine/ui/Controls.h"

#include "engine/draw/Window.h"
#include "engine/platform/Clipboard.h"
#include "engine/ui/TouchTest.h"
#include "support/Allocations.h"

namespace sixfold {
namespace {

using ControlsTest = TouchTest;

// A global, because the panel's handler has no way to reach a test's locals. It outlives a test,
// hence the clear() before the first tap.
std::string heard;

struct Panel : Component {
  // Adds "handler" only if the node is already destroyed when the call arrives. The expected text
  // thus proves both that the handler ran and that it ran after the destroying listener.
  void OnBtnCloseClick() { heard += GetNode().Destroyed() ? "handler" : "?"; }
  // The only handler listed, so it is handlers[0] when the test looks it up through ClassOf.
  void Describe(Fields& fields) override { fields.On<&Panel::OnBtnCloseClick>(); }
};

// --- Buttons

TEST_F(ControlsTest, AButtonMayDestroyItsPanelAndAllItsListenersStillRun) {
  Node* node = Target(canvas, {0, 0}, {800, 800}, "Panel");
  const Ref<Panel> panel = node->Add<Panel>();
  Node* prototype = Target(nullptr, {0, 0}, {200, 100}, "BtnClose");
  const ClassInfo& info = ClassOf<Button>();
  // The reference is written at the offset that the class info gives, and before Instantiate,
  // because it is the copy that gets tapped.
  char* fields = reinterpret_cast<char*>(prototype->Add<Button>());  // what a template fills in
  *reinterpret_cast<HandlerRef*>(fields + info.handlerFields[0].offset) = {"", panel,
                                                                           ClassOf<Panel>().handlers[0].call};

  Button* button = Instantiate(*prototype, node)->Get<Button>();
  // Three listeners and the handler from the field share one click. The second destroys the panel
  // that owns it and the third, yet both the third and the handler still have to run, the handler
  // last.
  button->AddClick([] { heard += "first "; });
  button->AddClick(panel, [node] { Destroy(node); });
  // Clears the list while that list is being run. What follows the comma uses only the global, so
  // it needs nothing from a capture that may have gone with the list.
  button->AddClick(panel, [button] { button->RemoveAllClicks(), heard += "third "; });
  Destroy(prototype);
  heard.clear();
  Tap({0, 0});
  EXPECT_EQ(heard, "first third handler");
  EXPECT_FALSE(panel);
  // The button went with its panel, so the same spot is silent now.
  Tap({0, 0});
  EXPECT_EQ(heard, "first third handler");
  EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(ControlsTest, AButtonShowsItsStatesAndGivesTheirLookBack) {
  Node* node = Target(canvas, {0, 0}, {400, 100}, "Btn");
  Button* button = node->Add<Button>();
  int clicks = 0;
  button->AddClick([&] { ++clicks; });
  node->wobble.scale = {0.25f, 0.25f};  // a punch runs meanwhile

  // The wobble comes on top of a scale of 1: half the width is 200 * 1.25 = 250 before the press
  // and 200 * 1.21 = 242 during it. At 245 the finger is inside first and outside afterwards.
  const Vec2 rim{245, 0};
  Press(rim);
  EXPECT_NEAR(node->wobble.scale.x, 0.21f, 1e-3f);
  Step(3);
  Release(rim);
  EXPECT_EQ(clicks, 1) << "the pressed button is smaller, its rim still counts";
  // Compared exactly: the press has to be taken back without leaving a remainder in a scale that
  // others animate too.
  EXPECT_EQ(node->wobble.scale.x, 0.25f);

  Press(rim);
  // Deactivating in the middle of a press must give the look back by itself. The later release
  // lies outside the 400 wide button and adds no click.
  node->SetActive(false);
  EXPECT_EQ(node->wobble.scale.x, 0.25f);
  node->SetActive(true);
  Release({600, 0});

  button->SetInteractable(false);
  Press({0, 0});
  EXPECT_EQ(node->wobble.scale.x, 0.25f);
  Release({0, 0});
  // Click() from code is refused as well while the button is not interactable, and after
  // RemoveAllClicks() it finds no listener. The one click from the rim stays the only one.
  button->Click();
  button->SetInteractable(true);
  button->RemoveAllClicks();
  button->Click();
  EXPECT_EQ(clicks, 1);
}

// --- Sliders

class SliderTest : public TouchTest {
 protected:
  // The track reaches from x = -500 to 500, so in the initial range a finger at x means (x + 500)
  // / 1000. The knob reaches 48 to either side of its centre.
  SliderTest() {
    Node* node = Target(canvas, {0, 0}, {1000, 48}, "Slider");
    Target(node, {0, 0}, {1000, 48}, "Fill");
    Target(node, {0, 0}, {96, 96}, "Knob");
    slider = AddBound<Slider>(node);
    slider->changed.Add([this](float value) { values.push_back(value); });
  }
  Slider* slider;
  // What changed has told, in order. Its size also shows which calls stayed silent.
  std::vector<float> values;
};

TEST_F(SliderTest, FollowsTheFingerAndTellsEachChangeOnce) {
  Press({0, 0});
  EXPECT_FLOAT_EQ(slider->Value(), 0.5f);
  EXPECT_FLOAT_EQ(slider->Fill()->FillAmount(), 0.5f);
  Release({0, 0});
  // 30 from the knob's centre is still on the knob, so this grabs it with that offset: at 130 the
  // knob's centre is at 100, which gives 0.6 and not 0.63.
  Press({30, 0});
  EXPECT_EQ(values.size(), 1u) << "the knob is held, not moved";
  MoveTo({130, 5});
  // Beyond the right end the value stops at 1, and the finger is followed although it is far above
  // the track. The move to 950 changes nothing, so only 0.5, 0.6 and 1 are told.
  MoveTo({900, 400});
  MoveTo({950, 400});
  Release({950, 400});
  ASSERT_EQ(values.size(), 3u);
  EXPECT_NEAR(values[1], 0.6f, 1e-5f);
  EXPECT_EQ(values[2], 1);

  const float nan = std::numeric_limits<float>::quiet_NaN();
  // Values are clamped to the range and NaN becomes the lower end. Only the first three change
  // anything, as the value is already 0 when NaN comes: 3 + 3 = 6 told.
  for (const auto& [given, kept] : {std::pair{0.25f, 0.25f}, {7.f, 1.f}, {-1.f, 0.f}, {nan, 0.f}}) {
    slider->SetValue(given);
    EXPECT_EQ(slider->Value(), kept);
  }
  EXPECT_EQ(values.size(), 6u);
  // Neither the new range nor the silent value is told, but the knob still moves: 4 lies (4 - 2) /
  // 3 = 2/3 along the range from 2 to 5.
  slider->SetRange(2, 5);
  slider->SetValueSilent(4);
  EXPECT_EQ(values.size(), 6u);
  EXPECT_NEAR(slider->GetNode().Find("Knob")->LocalPosition().x, 1000 * 2 / 3.f - 500, 1e-3f);
}

TEST_F(SliderTest, ABarLetsItsCellHaveTheTap) {
  Node* cell = Target(canvas, {0, 0}, {1100, 300}, "Cell");
  int clicks = 0;
  cell->Add<Button>()->AddClick([&] { ++clicks; });
  slider->GetNode().SetParent(cell);
  // A slider that takes no input serves as a mere progress bar, and the tap goes on to the button
  // of the cell around it.
  slider->SetInteractable(false);
  Tap({0, 0});
  EXPECT_EQ(clicks, 1);
  EXPECT_TRUE(values.empty());
}

TEST_F(SliderTest, AQuickTapDoesNotMoveOneThatHasJustComeUp) {
  // Hidden while the opener is tapped, so that it appears under a finger that may still be tapping
  // at what was there before.
  slider->SetActive(false);
  Node* opener = Target(canvas, {300, 0}, {100, 100}, "Opener");
  opener->Add<Button>();
  Tap({300, 0});
  Destroy(opener);
  slider->SetActive(true);
  // A bare Down without the pause that Tap stands for. Moving by 3 is still a tap and is ignored;
  // moving by 40 is a drag and counts.
  pointer.Down({300, 0}), Step();
  MoveTo({303, 0});
  EXPECT_TRUE(values.empty());
  MoveTo({340, 0});
  EXPECT_FALSE(values.empty()) << "a drag does";
}

// --- Scroll views

class ScrollViewTest : public TouchTest {
 protected:
  ScrollViewTest() {  // 10 cells of 200 in a window of 600
    Node* node = Target(canvas, {0, 0}, {400, 600}, "List");
    // Anchored and pivoted at its top edge, so position 0 shows the first cell and larger values
    // move the content up, to 2000 - 600 = 1400 at most.
    content = Node::Create("Content", node);
    content->SetAnchors({0.5f, 1}, {0.5f, 1});
    content->SetPivot({0.5f, 1});
    content->SetSizeDelta({400, 2000});
    for (int i = 0; i < 10; ++i) {
      // The first centre is 900 above the middle of the 2000 high content, so that cell ends flush
      // with the top at 1000. In the window it covers y from 100 to 300.
      Node* cell = Target(content, {0, 900.f - 200.f * float(i)}, {400, 200}, "Cell");
      cell->Add<Button>()->AddClick([this, i] { OnCell(i); });
    }
    view = AddBound<ScrollView>(node);
    view->scrolled.Add([this](Vec2) { ++scrolls; });
    // Whatever the first frame tells is dropped from the count.
    Step();
    scrolls = 0;
  }
  // Called through the fixture at the time of the click, so an override works although the
  // listeners are added in this base constructor.
  virtual void OnCell(int index) { clicked += ToText(index); }
  float At() const { return view->Position().y; }
  int Rest() {  // frames until nothing moves
    int frames = 0;
    // Starting one off from the real position forces at least one frame. The loop ends after a
    // frame that moved nothing and left no velocity; a view that never settled would keep it
    // running.
    for (float before = At() + 1; before != At() || view->Velocity() != Vec2(); ++frames) before = At(), Step();
    return frames;
  }
  // A Ref, because a test destroys the list and then asks whether the view is gone.
  Ref<ScrollView> view;
  Node* content;
  int scrolls = 0;
  std::string clicked;
};

TEST_F(ScrollViewTest, ADragFromACellScrollsRollsOnAndCanBeCaught) {
  // Drag leaves the finger down, so the view still reports dragging until the Release below.
  Drag({0, -200}, {0, 200}, 8);
  EXPECT_TRUE(view->Dragging());
  EXPECT_NEAR(At(), 350, 51) << "under the finger, less what told the drag from a tap";
  EXPECT_GT(view->Velocity().y, 1500);
  Release({0, 200});
  EXPECT_EQ(clicked, "");
  Step(5);
  const float caught = At();
  EXPECT_GT(caught, 500);
  // Catching a rolling list stops it where it is, without a jump.
  Press({0, 0});
  EXPECT_EQ(view->Velocity(), Vec2());
  EXPECT_EQ(At(), caught);
  Release({0, 0});
  // Taken before the long wait, so the later comparison covers all of those frames as well as the
  // one measured for allocations.
  const int before = scrolls;
  Step(130);  // until all lists are tidied
  const int64_t allocations = Allocations();
  Step();
  EXPECT_EQ(Allocations(), allocations);
  EXPECT_EQ(scrolls, before) << "at rest it tells nothing";
  EXPECT_FALSE(canvas->LayoutMarked());
}

TEST_F(ScrollViewTest, AFingerThatHoldsStillLeavesNoSpeed) {
  Drag({0, -200}, {0, 100}, 5);
  // The finger stays down but still, and the speed of the earlier movement has to fade before it
  // lifts.
  Step(20);
  Release({0, 100});
  EXPECT_LT(view->Velocity().y, 40);
}

TEST_F(ScrollViewTest, WhatIsPulledBeyondTheEndGivesALittleAndSpringsBack) {
  // Pulls 400 down from the very top. Only part of that is followed, which is what the two bounds
  // check.
  Drag({0, 200}, {0, -200});
  EXPECT_LT(At(), -80);
  EXPECT_GT(At(), -250);
  Release({0, -200});
  EXPECT_LT(Rest(), 60);
  EXPECT_NEAR(At(), 0, 0.02f);

  Drag({0, -250}, {0, 250}, 3);  // thrown past the other end
  Release({0, 250});
  Drag({0, -250}, {0, 250}, 3);
  Release({0, 250});
  Rest();
  // 2000 - 600: the bottom end. Normalized positions run the other way, 1 at the top and 0 here.
  EXPECT_NEAR(At(), 1400, 0.02f);
  EXPECT_NEAR(view->NormalizedPosition().y, 0, 1e-4f);

  // When the content shrinks below the current position, the view moves back to the new end: 1000
  // - 600 = 400, and 0 once the content is smaller than the window. The normalized position is
  // then 1, though there is no distance to divide by.
  content->SetSizeDelta({400, 1000});  // fewer cells
  Rest();
  EXPECT_NEAR(At(), 400, 0.02f);
  content->SetSizeDelta({400, 300});  // all of them fit
  Rest();
  EXPECT_NEAR(At(), 0, 0.02f);
  EXPECT_EQ(view->NormalizedPosition().y, 1);

  view->elastic = false;
  content->SetSizeDelta({400, 2000});
  Drag({0, 200}, {0, -200});
  EXPECT_EQ(At(), 0);
}

TEST_F(ScrollViewTest, CodeAndTweensMoveItAndEndItsInertia) {
  Drag({0, -200}, {0, 200}, 4);
  Release({0, 200});
  // Set while the list still rolls; five frames later it has to be in the same place.
  view->SetPosition({0, 300});
  Step(5);
  EXPECT_EQ(At(), 300);
  scrolls = 0;
  for (int i = 0; i < 5; ++i) {  // as a tween does, also past the end
    // The content is moved directly, not through the view, which must neither pull it back from
    // beyond the end nor miss telling it. All five positions differ from the one before, starting
    // from 300, hence five calls.
    content->SetAnchoredPosition({0, -50.f * float(i)});
    Step();
    EXPECT_EQ(At(), -50.f * float(i));
  }
  EXPECT_EQ(scrolls, 5);
  view->SetNormalizedPosition({0, 0.5f});
  EXPECT_FLOAT_EQ(At(), 700);
  // Halfway is 700, and a wheel step is 140, so two steps up give 700 - 280 = 420. A hundred steps
  // down stop at 1400 with no speed left.
  pointer.Scroll({0, 0}, {0, 2});
  Step();
  EXPECT_FLOAT_EQ(At(), 420);
  pointer.Scroll({0, 0}, {0, -100});
  Step(3);
  EXPECT_NEAR(At(), 1400, 0.02f);
  EXPECT_EQ(view->Velocity(), Vec2());

  // With only the horizontal axis on, the vertical wheel moves the row sideways.
  view->horizontal = true, view->vertical = false;
  content->SetSizeDelta({1000, 2000});
  pointer.Scroll({0, 0}, {0, -1});
  Step();
  EXPECT_FLOAT_EQ(view->Position().x, -140) << "towards the player shows what comes next, in a row too";
}

struct CellsThatEndTheList : ScrollViewTest {
  void OnCell(int index) override {
    clicked += ToText(index);
    if (refill) {  // emptied and filled again within the click
      // Walks a copy of the children, as destroying them may change the list itself.
      for (Node* cell : std::vector(content->Children())) Destroy(cell);
      // Lies exactly where the first cell was, under the finger that is just clicking; that same
      // click must not reach it.
      Target(content, {0, 900}, {400, 200}, "New")->Add<Button>()->AddClick([this] { clicked += "new"; });
    } else {
      Destroy(&view->GetNode());
    }
  }
  bool refill = false;
};

TEST_F(CellsThatEndTheList, AClickThatRefillsOrDestroysItsOwnListIsOneClick) {
  refill = true;
  Tap({0, 200});
  EXPECT_EQ(clicked, "0");
  Tap({0, 200});
  EXPECT_EQ(clicked, "0new");
  refill = false;
  // Placed over the cell named New and later in order, so it gets the tap. With refill off, its
  // click destroys the whole list from within the click.
  Target(content, {0, 900}, {400, 200}, "Cell")->Add<Button>()->AddClick([this] { OnCell(7); });
  Tap({0, 200});
  Step(3);
  EXPECT_FALSE(view);
  EXPECT_EQ(clicked, "0new7");
  EXPECT_EQ(Log::ErrorCount(), 0);
}

// --- Text input

class InputFieldTest : public TouchTest {
 protected:
  InputFieldTest() {
    // Remembers the place given when the keyboard opens and an empty Rect when it closes, so an
    // empty Rect means closed.
    InputField::SetKeyboard([this](bool on, Rect place) { keyboard = on ? place : Rect(); });
    Node* node = Target(canvas, {0, 100}, {600, 96}, "Field");
    Node* area = Node::Create("Area", node);
    // Leaves x from -280 to 280 for the letters; the caret tests measure against these edges.
    area->Stretch(20, 10, 20, 10);
    text = Node::Create("TxtInput", area)->Add<Text>();
    text->GetNode().Stretch();
    hint = Node::Create("TxtPlaceholder", area);
    hint->Add<Text>()->SetText("请输入名称");
    field = AddBound<InputField>(node);
  }
  // The keyboard callback is static and captures the fixture, so it has to be taken out before the
  // fixture goes.
  ~InputFieldTest() override { InputField::SetKeyboard(nullptr); }
  InputField* field;
  Text* text;
  Node* hint;
  Rect keyboard;
};

TEST_F(InputFieldTest, TypesWholeCharactersUpToItsLimit) {
  struct Case {
    const char* what;
    std::function<void(InputField&)> act;
    const char* text;
  };
  const auto key = [](InputKey k) { return [k](InputField& f) { f.Key(k); }; };
  const auto type = [](const char* t) { return [t](InputField& f) { f.Type(t); }; };
  // The cases run in order on one field, each starting from the text, caret and selection that the
  // last one left. The limit counts characters, not bytes: after three characters, a paste of five
  // loses its line break and tab and keeps the three that still fit.
  const Case cases[] = {
      {"typed", type("银龙骑士"), "银龙骑士"},
      {"a character of three bytes", key(InputKey::Backspace), "银龙骑"},
      {"pasted over the limit", type("一\n二\t三四五"), "银龙骑一二三"},
      {"full", type("x"), "银龙骑一二三"},
      {"to the front", key(InputKey::Home), "银龙骑一二三"},
      {"nothing before the caret", key(InputKey::Backspace), "银龙骑一二三"},
      {"the one behind it", key(InputKey::Delete), "龙骑一二三"},
      {"one to the right", key(InputKey::Right), "龙骑一二三"},
      {"into the middle", type("a"), "龙a骑一二三"},
      {"broken bytes", [](InputField& f) { f.SetText("\xE9\x93"); }, "\xEF\xBF\xBD\xEF\xBF\xBD"},
      {"marks are text", [](InputField& f) { f.SetText("<b>b"); }, "<b>b"},
      {"all of it", key(InputKey::SelectAll), "<b>b"},
      {"cut", key(InputKey::Cut), ""},
      {"put back", [](InputField& f) { f.Type(Clipboard::Text()); }, "<b>b"},
      {"all again", key(InputKey::SelectAll), "<b>b"},
      {"typed over", type("队"), "队"},
      {"a lower limit", [](InputField& f) { f.SetText("123456"), f.SetLimit(2); }, "12"},
  };
  field->SetLimit(6);
  field->Focus();
  std::string told;
  // Keeps the last text told, so a case that changes nothing still has to match the text from
  // before.
  field->changed.Add([&](const std::string& now) { told = now; });
  for (const Case& c : cases) {
    c.act(*field);
    EXPECT_EQ(field->GetText(), c.text) << c.what;
    EXPECT_EQ(told, c.text) << c.what;
    EXPECT_EQ(text->GetText(), c.text) << c.what;
    EXPECT_EQ(hint->Active(), field->GetText().empty()) << c.what;
    Step();
  }
}

TEST_F(InputFieldTest, WhatIsBeingComposedIsShownButNotYetText) {
  field->SetText("银骑");
  field->Focus();
  field->Key(InputKey::Left);
  field->Compose("long");
  EXPECT_EQ(text->GetText(), "银long骑");
  EXPECT_EQ(field->GetText(), "银骑");
  // While something is being composed the field leaves this key alone, so no character of its own
  // is lost. Type then replaces the composed letters.
  field->Key(InputKey::Backspace);  // the input method's
  field->Type("龙");
  EXPECT_EQ(text->GetText(), "银龙骑");
  field->Compose("q");
  // Unfocus() from code drops what was being composed, whereas a press elsewhere, in the next
  // test, takes it into the text.
  field->Unfocus();
  EXPECT_EQ(text->GetText(), "银龙骑");

  field->SetText("");
  field->Focus();
  EXPECT_TRUE(hint->Active());
  field->Compose("q");
  EXPECT_FALSE(hint->Active()) << "it would lie below the letters";
}

TEST_F(InputFieldTest, ATouchOpensTheKeyboardAndOneElsewhereClosesIt) {
  EXPECT_EQ(keyboard, Rect());
  field->SetText("abcdef");
  // 5 right of where the letters begin, so the caret goes in front of the first one.
  Tap({-275, 100});
  EXPECT_EQ(InputField::Current(), field);
  EXPECT_NEAR(keyboard.width, 600, 0.01f);
  // The field's lower edge: 100 - 96 / 2.
  EXPECT_NEAR(keyboard.y, 52, 0.01f);
  field->Type("0");
  EXPECT_EQ(field->GetText(), "0abcdef") << "the caret stands where the finger was";
  Step(3);
  EXPECT_TRUE(field->Focused());
  // The press alone takes the focus, before any release.
  Press({0, -500});
  EXPECT_FALSE(field->Focused());
  EXPECT_EQ(keyboard, Rect());

  Release({0, -500});
  field->Focus();
  field->Key(InputKey::End);
  field->Compose("gh");
  Press({0, -500});
  EXPECT_EQ(field->GetText(), "0abcdefgh") << "a press on a button finds what was being composed";
  Release({0, -500});
  field->Focus();
  int submitted = 0;
  field->submitted.Add([&](const std::string&) { ++submitted; });
  field->Key(InputKey::Enter);
  EXPECT_EQ(submitted, 1);
  EXPECT_FALSE(field->Focused());
  field->Focus();
  // Destroyed while focused: keyboard and current field have to be given up without an Unfocus().
  Destroy(&field->GetNode());
  Step();
  EXPECT_EQ(keyboard, Rect());
  EXPECT_EQ(InputField::Current(), nullptr);
}

TEST_F(InputFieldTest, AQuickTapOnAFieldThatHasJustComeUpLeavesTheKeyboardOpen) {
  field->SetActive(false);
  Tap({0, 100});
  field->SetActive(true);
  field->Focus();
  // This quick touch may still be meant for what was there before the field, and must not cost it
  // the focus it has from code.
  pointer.Down({0, 100}), Step();
  EXPECT_TRUE(field->Focused());
}

TEST_F(InputFieldTest, ALongTextMovesSoThatTheCaretStaysInView) {
  field->Focus();
  const auto caret = [&] {
    const Node* mark = text->GetNode().Find("Caret");
    return Screen::Bounds(*mark);
  };
  for (int i = 0; i < 64; ++i) {
    field->Type("W");
    EXPECT_LE(caret().Right(), 280.01f);
  }
  // The text has moved left to keep the caret inside the right edge. A step left doesn't move it
  // back, while Home brings the caret to the left edge at -280.
  const float end = text->GetNode().AnchoredPosition().x;
  EXPECT_LT(end, -500);
  field->Key(InputKey::Left);
  EXPECT_EQ(text->GetNode().AnchoredPosition().x, end) << "only as far as needed";
  field->Key(InputKey::Home);
  EXPECT_NEAR(caret().x, -280, 0.01f);
  field->Key(InputKey::End);
  // Four letters remain and fit again, so the text returns to 0 and leaves no gap on the right.
  for (int i = 0; i < 60; ++i) field->Key(InputKey::Backspace);
  EXPECT_EQ(text->GetNode().AnchoredPosition().x, 0);
}

}  // namespace
}  // namespace sixfold
