/*
 * Runs a World by hand, frame by frame, and checks the life of its nodes: hooks, references,
 * copies, tasks, routines, scenes and placement. The components write a letter into one shared
 * string for each hook or coroutine step, so a test compares a whole order of events at once.
 * Destroy marks an object, and references to it work until the frame ends. Routines stop with the
 * object that runs them, while tasks go on. The fixture counts living objects before and after
 * each test to find those that were kept.
 */
#include "engine/core/World.h"

#include <gtest/gtest.h>

namespace sixfold {
namespace {

std::string heard;

struct Label : Component {
  std::string text = "new";
  void Describe(Fields& fields) override { fields("text", text); }
};

struct Presser : Component {
  HandlerRef click;
  void Describe(Fields& fields) override { fields("click", click); }
};

// The fields listed in Describe are those that a copy takes over; answer and clicks are left out
// on purpose, and a test relies on it.
struct Panel : Component {
  Ref<Presser> btnStart;
  Ref<Label> txtRate;
  std::vector<Ref<Label>> stars;
  float fade = 0.3f;
  TaskSource<int> answer;
  int clicks = 0;

  void Describe(Fields& fields) override {
    fields("btnStart", btnStart)("txtRate", txtRate, "Box/Rate")("stars", stars)("fade", fade)
        .On<&Panel::OnBtnStartClick>();
  }
  void OnBtnStartClick() {
    ++clicks;
    Destroy(&GetNode());
    txtRate->text = "closed";  // works to the end of the frame
  }
  void Awake() override { heard += "A"; }
  void OnEnable() override { heard += "E"; }
  void Start() override { heard += "S"; }
  void Update() override { heard += "U"; }
  void OnDisable() override { heard += "d"; }
  // Writes "?" when the label is gone or was never set, as for the panels that the scene test
  // builds.
  void OnDestroy() override { heard += txtRate ? "D" : "?"; }

  Task<int> Ask() {
    const int n = co_await answer.GetTask();
    heard += btnStart ? "alive" : "gone";
    co_return n + clicks;
  }
  // After the panel's end btnStart is empty, and using it leaves "missing reference" in the log.
  Task<> Fail() {
    co_await Seconds(0.1f);
    btnStart->click.Invoke();
  }
  // Its destructor tells when the locals of a coroutine are destroyed, also when the coroutine is
  // cut short.
  struct Note {
    std::string what;
    ~Note() { heard += what; }
  };
  Routine Fade() {
    Note note{"f"};
    co_await Seconds(fade);
    heard += "F";
  }
  Routine Show() {
    Note note{"s"};
    heard += "1";
    co_await Fade();
    heard += "2";
    co_await Seconds(1);
  }
  Routine EndSelf() {
    Note note{"x"};
    GetNode().SetActive(false);
    heard += "on";
    co_await NextFrame();
    heard += "!";
  }
  Routine Spin(int n) {
    for (int i = 0; i < n; ++i) co_await NextFrame();
    heard += ".";
  }
  Routine WatchOther(RoutineRun other) {
    co_await other;
    heard += "w";
  }
  Routine Stuck() {
    while (true) co_await NextFrame();
  }
};

class WorldTest : public testing::Test {
 protected:
  // Counted before the world exists, so that what the world itself makes must be gone at the end,
  // too.
  WorldTest() : before_(Object::Alive()) {
    Log::SetQuiet(true);
    Log::Clear();
    world = std::make_unique<World>();
    heard.clear();
  }
  ~WorldTest() override {
    // The world must go first, as it keeps nodes alive until then.
    world.reset();
    EXPECT_EQ(Object::Alive(), before_) << "objects whose memory was never given back";
  }
  // A panel built by hand: PnlTitle { Box { Rate }, BtnStart, Star, Star }.
  Panel* Open() {
    Node* top = Node::Create("PnlTitle");
    Panel* panel = top->Add<Panel>();
    panel->txtRate = Node::Create("Rate", Node::Create("Box", top))->Add<Label>();
    panel->btnStart = Node::Create("BtnStart", top)->Add<Presser>();
    // Place 0 is OnBtnStartClick, the one handler that Describe registers.
    panel->btnStart->click = {"OnBtnStartClick", panel, ClassOf<Panel>().handlers[0].call};
    for (int i = 0; i < 2; ++i) panel->stars.push_back(Node::Create("Star", top)->Add<Label>());
    // Drops the "AE" from adding the panel, so tests begin with Start.
    heard.clear();
    return panel;
  }
  std::unique_ptr<World> world;

 private:
  int before_;
};

TEST_F(WorldTest, HooksRunInOrderAndRefsDieAtTheEndOfTheFrame) {
  const Ref<Panel> panel = Open();
  world->Step();
  EXPECT_EQ(heard, "SU");
  heard.clear();
  const Ref<Presser> button = panel->btnStart;
  bool pressed = false;
  world->AddStep(FrameStep::Input, [&] {
    // The step runs in each frame, but the button is to be pressed once.
    if (std::exchange(pressed, true)) return;
    button->click.Invoke();
    EXPECT_TRUE(panel) << "refs work until the frame ends";
    EXPECT_TRUE(panel->Destroyed());
    EXPECT_EQ(world->FindFirst<Panel>(), nullptr) << "but nobody finds it any more";
    // Destroying a second time must change nothing: "dD" below has each letter once. It has no "U"
    // either, for input comes before Update and a destroyed panel gets none.
    Destroy(&panel->GetNode());
  });
  world->Step();
  EXPECT_EQ(heard, "dD");
  EXPECT_FALSE(panel);
  // The old reference must not take the new panel for its own, although both may use the same
  // slot.
  const Ref<Panel> other = Open();  // takes freed slots
  EXPECT_FALSE(panel);
  EXPECT_NE(AnyRef(panel), AnyRef(other));
  EXPECT_NE(AnyRef(panel), AnyRef());
  EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(WorldTest, CopiesHoldWhatClassesListAndPointInsideThemselves) {
  Panel* panel = Open();
  panel->fade = 2;
  panel->clicks = 7;
  panel->txtRate->text = "90%";
  Node* copy = Instantiate(panel->GetNode());
  Panel* twin = copy->Get<Panel>();
  EXPECT_EQ(heard, "AE");
  EXPECT_EQ(twin->fade, 2);
  EXPECT_EQ(twin->clicks, 0) << "not listed, not copied";
  // References inside the copied tree are turned to the copy's own nodes. The button's handler is,
  // too, so the click below counts for the twin alone.
  EXPECT_EQ(&twin->txtRate->GetNode(), copy->Find("Box/Rate"));
  EXPECT_EQ(twin->txtRate->text, "90%");
  ASSERT_EQ(twin->stars.size(), 2u);
  EXPECT_TRUE(twin->stars[1]->GetNode().Below(*copy));
  twin->btnStart->click.Invoke();
  EXPECT_EQ(twin->clicks, 1);
  EXPECT_EQ(panel->clicks, 7);
}

TEST_F(WorldTest, TasksOutliveTheirObjectAndRoutinesDoNot) {
  Panel* panel = Open();
  const Ref<Panel> ref = panel;
  // A copy of the source still completes the same task after the panel is gone.
  TaskSource<int> source = panel->answer;
  const Task<int> task = panel->Ask();
  panel->Fail();
  const Ref<Panel> manager = Open();
  const RoutineRun show = panel->Run(panel->Show());
  const RoutineRun foreign = manager->Run(panel->Spin(5));  // its object dies before its owner
  const RoutineRun watcher = manager->Run(manager->WatchOther(show));
  heard.clear();
  Destroy(&panel->GetNode());
  EXPECT_EQ(heard, "fs") << "locals are destroyed at once, innermost first";
  world->Step();
  // The manager's S and U come first, then w, because the routine it watched is done. The panel's
  // d and D follow at the end of the frame; it was destroyed before its first Start, so it adds no
  // S.
  EXPECT_EQ(heard, "fsSUwdD");
  EXPECT_FALSE(ref);
  EXPECT_TRUE(show.Done() && watcher.Done());
  EXPECT_FALSE(foreign.Done());
  // Enough frames for the five of Spin and the 0.1 seconds of Fail.
  for (int i = 0; i < 8; ++i) world->Step();
  EXPECT_TRUE(foreign.Done());
  EXPECT_TRUE(Log::Has("missing reference"));
  source.Complete(41);
  EXPECT_FALSE(task.Done()) << "who waits goes on in the next task step";
  world->Step();
  ASSERT_TRUE(task.Done());
  EXPECT_EQ(task.Result(), 41);
  EXPECT_TRUE(heard.ends_with("gone"));
}

TEST_F(WorldTest, ARoutineThatEndsItselfGoesOnToItsNextWait) {
  Panel* panel = Open();
  const RoutineRun run = panel->Run(panel->EndSelf());
  EXPECT_TRUE(run.Done());
  // SetActive calls OnDisable at once, hence d, and the code goes on to "on". At the next wait the
  // routine is dropped with its note, x, and "!" is not reached.
  EXPECT_EQ(heard, "donx");
  EXPECT_TRUE(panel->Run(panel->Fade()).Done()) << "none starts on an inactive object";
}

TEST_F(WorldTest, ASynchronousRunPassesItsWaitsAndIsCutWhenItNeverEnds) {
  Panel* panel = Open();
  const Task<int> task = panel->Ask();
  {
    // Within this scope waits return at once, so Show runs to its end in one call. Stuck would
    // loop forever and is cut with one error in the log. Tasks are not hurried: Ask goes on when
    // the scope closes.
    const SynchronousScope now;
    EXPECT_TRUE(panel->Run(panel->Show()).Done());
    EXPECT_EQ(heard, "1Ff2s");
    EXPECT_TRUE(panel->Run(panel->Stuck()).Done());
    EXPECT_EQ(Log::ErrorCount(), 1);
    panel->answer.Complete(1);
    EXPECT_FALSE(task.Done());
  }
  EXPECT_TRUE(task.Done());
}

TEST_F(WorldTest, AFlowClosesOnePanelAndOpensTheNextWithoutAnEmptyFrame) {
  struct Opener : Component {
    Signal<> closed;
    void OnDestroy() override { closed.Fire(); }
    static Task<> Next(Ref<Opener> first) {
      co_await first->closed.Next();
      Node::Create("second")->Add<Panel>();
    }
  };
  Opener* first = Node::Create("first")->Add<Opener>();
  Opener::Next(first);
  Destroy(&first->GetNode());
  world->Step();
  // The first panel ends in this Step, and the second already wakes and starts in it. Its first
  // Update belongs to the next frame.
  EXPECT_EQ(heard, "AES");
}

TEST_F(WorldTest, ScenesActivateInOrderAndSurvivorsStay) {
  world->buildScene = [](const std::string& name, Node& top) {
    if (name == "Nowhere") return false;
    Node* root = Node::Create(name);  // stands in the old scene until it is taken over
    root->SetParent(&top);
    root->Add<Panel>();
    return true;
  };
  Node* manager = Node::Create("Manager");
  manager->SurviveScenes();
  const Ref<Node> old = Node::Create("old");
  std::string loaded;
  world->sceneLoaded.Add([&](const std::string& name) { loaded += name + heard; });
  const auto town = world->LoadScene("Town"), battle = world->LoadScene("Battle"),
             nowhere = world->LoadScene("Nowhere");
  // Battle and Nowhere may go ahead but must wait for Town, which was asked for earlier and stands
  // at 0.9 until it is allowed.
  battle->AllowActivation();
  nowhere->AllowActivation();
  world->Step();
  EXPECT_EQ(town->Progress(), 0.9f);
  EXPECT_TRUE(old);
  EXPECT_EQ(world->ActiveScene(), "");
  town->AllowActivation();
  world->Step();
  EXPECT_FALSE(old);
  EXPECT_EQ(world->ActiveScene(), "Battle");
  // Each name is followed by what was heard so far. Town brings AE. When Battle takes over, Town's
  // panel leaves with d and ?, and Battle's brings another AE.
  EXPECT_EQ(loaded, "TownAEBattleAEd?AE");
  EXPECT_TRUE(heard.ends_with("SU"));
  EXPECT_TRUE(nowhere->Failed());
  EXPECT_EQ(manager->Path(), "Manager");
}

TEST_F(WorldTest, PlacementFollowsAnchorsAndPivots) {
  Node* canvas = Node::Create("canvas");
  canvas->SetSizeDelta({1260, 2800});
  canvas->SetScale(0.01f);
  Node* window = Node::Create("window", canvas);
  // The margins are left, bottom, right and top: 1260 - 60 = 1200 and 2800 - 300 = 2500. The
  // centre moves by half the difference of bottom and top, (100 - 200) / 2 = -50.
  window->Stretch(30, 100, 30, 200);
  EXPECT_EQ(window->Size(), Vec2(1200, 2500));
  EXPECT_EQ(window->LocalPosition(), Vec2(0, -50));
  Node* button = Node::Create("button", window);
  button->SetAnchors({1, 0}, {1, 0});
  button->SetPivot({1, 0});
  button->SetSizeDelta({200, 96});
  button->SetAnchoredPosition({-20, 20});
  const auto corners = button->WorldCorners();
  // Corner 3 is the lower right one. From the canvas centre it lies at 600 - 20 = 580 and -50 -
  // 1250 + 20 = -1280, and the scale of 0.01 makes 5.8 and -12.8.
  EXPECT_NEAR(corners[3].x, 5.8f, 1e-4f);
  EXPECT_NEAR(corners[3].y, -12.8f, 1e-4f);
  const Vec2 before = button->WorldPosition();
  button->SetParent(canvas, Node::Keep::World);
  EXPECT_NEAR(button->WorldPosition().x, before.x, 1e-4f);
  EXPECT_NEAR(button->WorldPosition().y, before.y, 1e-4f);
  const Vec2 back = button->ToLocal(button->WorldTransform().Apply({-30, 5}));
  // The way back divides by the scale of 0.01 and so enlarges rounding errors; hence the wider
  // tolerance.
  EXPECT_NEAR(back.x, -30, 1e-2f);
  EXPECT_NEAR(back.y, 5, 1e-2f);
}

}  // namespace
}  // namespace sixfold
