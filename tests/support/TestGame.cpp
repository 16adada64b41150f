/*
 * Runs the game under a clock that the test moves, and acts on it through simulated pointer input.
 * The constructor either starts the game as usual or unpacks the launch scene's nodes without
 * going further. Waits and gestures come down to Run, which moves the clock and the engine
 * together; only WaitForOthers lets real time pass instead. Nodes are looked up by the end of
 * their path, and the destructor compares the logged errors with those that the test declared.
 */
#include "support/TestGame.h"

#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <thread>

#include "Game.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/configs/GuideConfig.h"
#include "engine/assets/Template.h"
#include "engine/core/Log.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "shell/GameManager.h"
#include "shell/ui/GuideTarget.h"
#include "support/FrameTimer.h"
#include "support/GameWatch.h"

using namespace sixfold;

void TestGame::MarkTutorialDone() {
  PlayerData& player = DataManager::GetPlayerData();
  player.MarkPrologueSeen(CrystalChoice::Light);
  player.MarkPrologueTrialDone();
  player.MarkPrologueAwakeningDone();
  // The guides come from the config table; the two cutscenes are marked by name in addition.
  for (const GuideConfig* guide : ConfigManager::GetAllGuideConfigs()) player.MarkGuideCompleted(guide->guideId);
  for (const char* story : {"Story8Cutscene", "Story20Cutscene"}) player.MarkGuideCompleted(story);
}

static WindowOptions NoWindow() {
  WindowOptions options{.headless = true};
  // Only the presence of the variable counts, so SIXFOLD_SMALL=0 selects the small size too.
  if (std::getenv("SIXFOLD_SMALL")) options.width = 327, options.height = 728;  // a small laptop
  return options;
}

TestGame::TestGame(Start start, Tutorial tutorial) : TestGame(NoWindow(), start, tutorial) {}

TestGame::TestGame(const WindowOptions& window, Start start, Tutorial tutorial) {
  Log::SetQuiet(true);
  // The destructor reads the whole log, so entries left by an earlier test must go first.
  Log::Clear();
  GameManager::SetQuitting(false);
  engine_ = std::make_unique<Engine>(window);
  engine_->SetDrawing(false);
  if (start == Start::Launched) {
    // Outside a running test, gtest has no current test. Then watch_ stays null, as it does for
    // Start::Empty, and its users check for that.
    const bool isBenchmark = !testing::UnitTest::GetInstance()->current_test_info();
    if (!isBenchmark) watch_ = std::make_shared<GameWatch>();
    StartGame();
    if (tutorial == Tutorial::Done) MarkTutorialDone();
    return;
  }
  RegisterGameClasses();
  Node* launch = Instantiate(Assets::Load<Template>("Assets/Scenes/Launch.scene"));
  Destroy(launch->Find("GameManager"));  // it would go on to the title
  // SetParent(nullptr) takes the node out of Children, so the loop takes the front one until none
  // is left.
  while (!launch->Children().empty()) {
    Node* node = launch->Children().front();
    node->SetParent(nullptr);
    node->SurviveScenes();
  }
  if (tutorial == Tutorial::Done) MarkTutorialDone();
  Frame();
}

TestGame::~TestGame() {
  if (watch_) watch_->AtEndOfTest();
  // The engine goes before the log is read, so that errors logged while it shuts down count as
  // well.
  engine_.reset();
  GameManager::SetQuitting(false);
  for (const std::string& part : expected_) EXPECT_TRUE(Log::Has(part)) << "the expected error never came: " << part;
  for (const LogEntry& entry : Log::Entries()) {
    if (entry.level != LogLevel::Error) continue;
    // One declared part covers each error that contains it, however many there are. Entries of
    // other levels are passed over.
    const bool known = std::any_of(expected_.begin(), expected_.end(),
                                   [&](const std::string& part) { return entry.text.find(part) != std::string::npos; });
    EXPECT_TRUE(known) << "an error was logged: " << entry.text;
  }
}

void TestGame::Run(double seconds) {
  const GameWatch::Frames watched(watch_);
  constexpr double kFrame = 1.0 / 60;
  // Rounds to whole frames, at least one: 0.7 s gives 42. The clock moves first, so that the frame
  // already sees the new time.
  for (int i = std::max(1, int(seconds / kFrame + 0.5)); i > 0; --i) {
    clock_.Advance(kFrame);
    FrameTimer::RunFrame(*engine_, kFrame);
  }
}

// Checks before each frame, so a condition that already holds costs no frame, and once more after
// the last one. The condition may run again after it was true, so it should have no side effects.
// The default 20 s are 1200 frames.
bool TestGame::WaitFor(const std::function<bool()>& condition, double seconds) {
  const GameWatch::Frames watched(watch_);
  for (int i = int(seconds * 60); i > 0 && !condition(); --i) Frame();
  return condition();
}

bool TestGame::WaitForOthers(const std::function<bool()>& condition) {
  const GameWatch::Frames watched(watch_);
  constexpr int kLongest = 60'000;  // milliseconds at least
  for (int i = 0; i < kLongest && !condition(); ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    // A frame of length zero lets the engine take in what other threads delivered, while clock_
    // stays where it is.
    engine_->Frame(0);
  }
  return condition();
}

bool TestGame::WaitForScene(const std::string& name, double seconds) {
  return WaitFor(
      [&] {
        const SceneBase* scene = GameManager::GetCurScene();
        // The scene's name alone is not enough: its SceneBase may be absent or still initialising.
        return engine_->GetWorld().ActiveScene() == name && scene && scene->IsInitOver();
      },
      seconds);
}

bool TestGame::Arrive(const std::string& scene) {
  // The two waits follow each other, each with its own 20 s of game time.
  if (WaitForScene(scene) && WaitFor([&] { return !Find("ImgLoading"); })) return true;
  ADD_FAILURE() << "waited for " << scene << " in " << engine_->GetWorld().ActiveScene();
  return false;
}

bool TestGame::StartFromTitle() { return Arrive("Title") && Press("PnlTitle/BtnStart"); }

void TestGame::JumpToTown() {
  GameManager::SwitchScene("Town");
  Arrive("Town");
  Run(0.7);
}

namespace {
// Searches depth first, from the last child to the first, so later siblings win and a match below
// a node comes before the node itself. An inactive node hides its whole subtree.
Node* FindActive(Node* from, const std::string& path) {
  if (!from->ActiveInTree()) return nullptr;
  for (size_t i = from->Children().size(); i > 0; --i)
    if (Node* found = FindActive(from->Children()[i - 1], path)) return found;
  // The added slashes make only whole names match: "BtnStart" fits "PnlTitle/BtnStart" but not
  // "PnlTitle/BigBtnStart", and a top node can match too.
  const std::string whole = "/" + from->Path();
  return whole.ends_with("/" + path) ? from : nullptr;
}
}  // namespace

Node* TestGame::Find(const std::string& path) {
  const auto& tops = engine_->GetWorld().Tops();
  // Top nodes are searched first to last; the reverse order holds only within each of them.
  for (Node* top : tops)
    if (Node* found = FindActive(top, path)) return found;
  return nullptr;
}

void TestGame::Tap(Vec2 screen) {
  const GameWatch::Frames watched(watch_);
  engine_->Pointers().Down(screen);
  // The press and the release fall into separate frames, so the engine sees the pointer down
  // before it goes up.
  Frame();
  engine_->Pointers().Up(screen);
  Frame();
}

bool TestGame::Press(Node* node) {
  // The comma records the failure and then returns false.
  if (!node) return ADD_FAILURE() << "nothing to press", false;
  const Vec2 middle = Screen::Bounds(*node).Center();
  const Node* hit = engine_->Pointers().HitTest(middle);
  const std::string path = node->Path();
  // The hit may be a part of the node, such as a label on a button, but nothing from elsewhere may
  // cover its centre.
  if (!hit || !hit->Below(*node))
    return ADD_FAILURE() << path << " lies under " << (hit ? hit->Path() : "nothing"), false;
  engine_->Pointers().ForgetTaps();
  Tap(middle);
  return true;
}

bool TestGame::Press(const std::string& path) {
  Node* node = Find(path);
  if (!node) return ADD_FAILURE() << "there is no " << path, false;
  return Press(node);
}

// Unlike Press, this checks neither for null nor for a cover. The point is fixed at the start, so
// a node that moves is not followed.
void TestGame::Hold(Node* node, double seconds) {
  const GameWatch::Frames watched(watch_);
  const Vec2 middle = Screen::Bounds(*node).Center();
  engine_->Pointers().Down(middle);
  Run(seconds);
  engine_->Pointers().Up(middle);
  Frame();
}

void TestGame::Drag(Vec2 from, Vec2 to, double seconds) {
  const GameWatch::Frames watched(watch_);
  engine_->Pointers().Down(from);
  Frame();
  // 0.2 s gives 12 moves, the first a twelfth of the way along and the last exactly at the target.
  const int steps = std::max(1, int(seconds * 60));
  for (int i = 1; i <= steps; ++i) {
    engine_->Pointers().Move(Lerp(from, to, float(i) / float(steps)));
    Frame();
  }
  engine_->Pointers().Up(to);
  Frame();
}

bool TestGame::Visit(const std::string& venue, const std::string& action, const std::string& param) {
  if (!Press("Btn" + venue)) return false;
  // The Ref turns empty when the panel is destroyed, which is how the wait below notices that the
  // dialogue has closed.
  const Ref<Node> dialogue = Find("PnlDialogue");
  // Each round gives a choice half a second to appear and taps only if none did, at most 20 times.
  for (int taps = 0; taps < 20 && !WaitFor([&] { return Find("CelDialogueChoice"); }, 0.5); ++taps) Tap({0, 900});
  if (dialogue)
    for (const GuideTarget* choice : dialogue->GetAllBelow<GuideTarget>())
      if (choice->Key() == "Choice_" + action + "_" + param)
        return Press(&choice->GetNode()) && WaitFor([&] { return !dialogue; });
  ADD_FAILURE() << venue << " does not offer " << action << " " << param;
  return false;
}

// Returns false without failing the test, both when no bubble comes within 20 s and when 20 taps
// don't remove it, so the caller must check the result.
bool TestGame::TapThroughBubble() {
  if (!WaitFor([&] { return Find("TxtBubble"); })) return false;
  for (int taps = 0; taps < 20 && Find("TxtBubble"); ++taps) {
    Tap({0, 900});
    Run(0.1);
  }
  return !Find("TxtBubble");
}

std::string TestGame::TextOf(const std::string& path) {
  Node* node = Find(path);
  const Text* text = node ? node->GetBelow<Text>() : nullptr;
  // A missing node, a node without text and an empty text all give "".
  return text ? text->GetText() : "";
}

std::string TestGame::SpriteOf(const std::string& path) {
  const Node* node = Find(path);
  // Looks only on the node itself, whereas TextOf also looks below it.
  const Image* image = node ? node->Get<Image>() : nullptr;
  return image && image->GetSprite() ? image->GetSprite()->address : "";
}

void TestGame::AllowUnsaved(const std::string& prefix) {
  if (watch_) watch_->saves.Allow(prefix);
}

void TestGame::Picture(const std::string& name) {
  if (const char* folder = std::getenv("SIXFOLD_PICTURES"))
    engine_->SavePicture(std::string(folder) + "/" + name + ".png");
}
