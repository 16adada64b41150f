// The whole game for a measurement, and a stopwatch.
#pragma once
#include <chrono>
#include <memory>

#include "Game.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/platform/TemporaryData.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlTitle.h"
#include "support/TestGame.h"

namespace sixfold {

template <class Work>
double Milliseconds(Work work) {
  const auto start = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

// Without a window, and its frames follow each other at once: what is measured is work, not waiting.
class RunningGame {
 public:
  RunningGame() {
    Log::SetQuiet(true);
    engine = std::make_unique<Engine>(WindowOptions{.headless = true});
    StartGame();
    TestGame::MarkTutorialDone();
  }
  void Frame() { engine->Frame(1.0 / 60); }
  static bool InTitle() { return World::Get().ActiveScene() == "Title"; }
  // The scene first: asked any earlier, UIManager would create itself without the launch scene's canvases.
  void WaitForTitle() {
    while (!InTitle() || !UIManager::FetchPanel<PnlTitle>()) Frame();
  }

 private:
  const TemporaryData data;
  std::unique_ptr<Engine> engine;
};

}  // namespace sixfold
