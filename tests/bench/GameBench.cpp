// The program as players meet it: its start, its title, and panels that open.
#include <chrono>

#include "Game.h"
#include "bench/Goal.h"
#include "data/ConfigManager.h"
#include "data/configs/ConfigTables.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/platform/TemporaryData.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlTitle.h"
#include "shell/screens/TitleScene.h"

namespace sixfold {
namespace {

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
  }
  void Frame() { engine->Frame(1.0 / 60); }
  static bool InTitle() { return World::Get().ActiveScene() == "Title"; }

 private:
  const TemporaryData data;
  std::unique_ptr<Engine> engine;
};

void StartTheGame(benchmark::State& state) {
  double title = 0;
  for (auto _ : state) {
    RunningGame game;
    game.Frame();
    state.PauseTiming();
    while (!RunningGame::InTitle()) title = Milliseconds([&] { game.Frame(); });
    while (!UIManager::FetchPanel<PnlTitle>() || !GameManager::GetCurScene<TitleScene>()->IsInitOver())
      title += Milliseconds([&] { game.Frame(); });
    title += Milliseconds([&] { game.Frame(); });
    state.ResumeTiming();
  }
  TimeGoal(150);
  Measure("the title scene's own work", title, "ms", 200);
}
BENCHMARK(StartTheGame)->Iterations(1)->Repetitions(1);  // a second one finds everything in memory

// The slowest of all panels, up to its first picture; each was open before.
void OpenAPanelAgain(benchmark::State& state) {
  RunningGame game;
  while (!UIManager::FetchPanel<PnlTitle>()) game.Frame();
  Engine::Get().SetDrawing(false);
  std::string slowest;
  for (auto _ : state) {
    double longest = 0;
    for (const UIConfig* config : ConfigManager::Tables().ui.list) {
      if (!config->UIName.starts_with("Pnl") || !Assets::Exists(config->PrefabPath)) continue;
      double shortest = INFINITY;
      for (int i = 0; i < 5; ++i) {
        Ref<UIBase> panel;
        const double time = Milliseconds([&] {
          panel = UIManager::OpenNow(config->UIName);
          game.Frame();
        });
        if (i > 0) shortest = std::min(shortest, time);
        if (panel) panel->Close();
        game.Frame();
      }
      if (shortest > longest) longest = shortest, slowest = config->UIName;
    }
    state.SetIterationTime(longest / 1000);
    Measure("which is " + slowest, longest, "ms");
  }
  TimeGoal(3);
}
BENCHMARK(OpenAPanelAgain)->UseManualTime()->Iterations(1)->Repetitions(1);

}  // namespace
}  // namespace sixfold
