// Frames of the temple's summon, which draws full-screen videos and turning rays.
#include "bench/Goal.h"
#include "engine/platform/TemporaryData.h"
#include "shell/UIManager.h"
#include "summon_shop/screens/SummonShopPanels.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

void TempleFrame(benchmark::State& state, bool revealing) {
  const TemporaryData data;
  TestGame game(TestGame::Start::Empty);
  game.GetEngine().SetDrawing(true);
  SummonShopPanels::ChaosSummon();
  // A second of frames passes first, so that the panel's opening is not counted.
  game.Run(1);
  RoutineRun reveal;
  for (auto _ : state) {
    // A new reveal starts only when the last one is done, so at most one runs at a time and the
    // loop is filled with them. Starting it belongs to the timed frame.
    if (revealing && reveal.Done())
      reveal = UIManager::Instance()->Run(
          UIManager::PlaySummonReveal("风翼天使", "Assets/Sprites/Character/Human_Monster/Seravine.png"));
    game.Frame();
  }
  TimeGoal(16.7);
}
BENCHMARK_CAPTURE(TempleFrame, Idle, false)->UseRealTime();
BENCHMARK_CAPTURE(TempleFrame, Reveal, true)->UseRealTime();

}  // namespace
}  // namespace sixfold
