// The program as players meet it: its start, its title, and panels that open.
#include "bench/Goal.h"
#include "bench/RunningGame.h"
#include "data/ConfigManager.h"
#include "data/configs/ConfigTables.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlTitle.h"
#include "shell/screens/TitleScene.h"

namespace sixfold {
namespace {

void StartTheGameWithoutAWindow(benchmark::State& state) {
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
  Measure("the title scene's own work", title, "ms", 200);
}
BENCHMARK(StartTheGameWithoutAWindow)->Iterations(1)->Repetitions(1);  // a second one finds everything in memory

// The slowest of all panels, up to its first picture; each was open before.
void OpenAPanelAgainWithoutDrawing(benchmark::State& state) {
  RunningGame game;
  game.WaitForTitle();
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
BENCHMARK(OpenAPanelAgainWithoutDrawing)->UseManualTime()->Iterations(1)->Repetitions(1);

}  // namespace
}  // namespace sixfold
