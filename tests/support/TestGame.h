// The whole game without a window: tests drive its clock, press real buttons, read the log and take pictures.
//
//   TestGame game;
//   game.StartFromTitle();
//   game.Arrive("Town");
//   game.Press("BtnExplore");
#pragma once
#include <functional>
#include <string>

#include "engine/Engine.h"
#include "engine/core/Node.h"
#include "engine/platform/SystemClock.h"

class GameWatch;

class TestGame {
 public:
  enum class Start { Launched, Empty };
  // Start::Launched starts the game as a player does. Start::Empty creates the canvases and managers but loads no
  // scene, for testing a panel or a system. Tutorial::Done marks prologue, guides and stories as seen, so that none of
  // them interrupts the test.
  enum class Tutorial { Done, Pending };
  explicit TestGame(Start start = Start::Launched, Tutorial tutorial = Tutorial::Done);
  // With a real window, on a VirtualDisplay.
  explicit TestGame(const sixfold::WindowOptions& window, Start start = Start::Launched,
                    Tutorial tutorial = Tutorial::Done);
  ~TestGame();                     // fails the test when an error was logged that it did not expect
  static void MarkTutorialDone();  // again, for a test that replaces the player's record

  void Run(double seconds);  // in frames of 1/60 s
  void Frame() { Run(1.0 / 60); }
  bool WaitFor(const std::function<bool()>& condition, double seconds = 20);
  // Waits for other threads, such as a server's answer. The game's clock stands still meanwhile.
  bool WaitForOthers(const std::function<bool()>& condition);
  bool WaitForScene(const std::string& name, double seconds = 20);  // until it is active and initialised
  bool Arrive(const std::string& scene);  // the same, and until the loading screen has gone; else the test fails
  bool StartFromTitle();                  // waits for the title and presses its start button
  void JumpToTown();  // from any scene, with the records as the test has set them, until the town is at rest

  // Finds an active node by the end of its path, newest panel first: "BtnStart", "PnlTitle/BtnStart".
  sixfold::Node* Find(const std::string& path);
  // Taps the node's centre through the real hit test. Fails the test and returns false if the node is missing or
  // covered. It is never taken for a quick tap that was meant for something else, as one by Tap may be.
  bool Press(const std::string& path);
  bool Press(sixfold::Node* node);
  void Tap(sixfold::Vec2 screen);
  void Hold(sixfold::Node* node, double seconds);  // a long press
  void Drag(sixfold::Vec2 from, sixfold::Vec2 to, double seconds = 0.2);
  // In the town: presses the venue's button, taps through its keeper's lines, and picks the choice with that action
  // and parameter: Visit("Altar", "OpenFusion", "Purify"). Returns when the dialogue has closed.
  bool Visit(const std::string& venue, const std::string& action, const std::string& param = "");
  bool TapThroughBubble();                        // waits for the guide's speech bubble, and taps until it is gone
  std::string TextOf(const std::string& path);    // of the text on the node or the first below it
  std::string SpriteOf(const std::string& path);  // the address of the node's picture

  // Declares an error that the test provokes. It must be logged, and then doesn't fail the test.
  void ExpectError(const std::string& part) { expected_.push_back(part); }
  // A launched game fails the test when it changes a record and comes to rest without saving it (see SaveWatch.h).
  // This exempts the members of the save that begin with `prefix`: "player.rngStates", "explore.", or "" for all.
  void AllowUnsaved(const std::string& prefix);
  void Picture(const std::string& name);  // NAME.png in the folder SIXFOLD_PICTURES, when that is set

  sixfold::Engine& GetEngine() { return *engine_; }

 private:
  sixfold::ManualClock clock_;
  sixfold::StandIn<sixfold::SystemClock> standIn_{clock_};
  std::unique_ptr<sixfold::Engine> engine_;
  std::vector<std::string> expected_;
  std::shared_ptr<GameWatch> watch_;
};
