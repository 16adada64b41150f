// Waiting: every panel, battle and effect runs on it.
#include "bench/Goal.h"
#include "engine/core/World.h"

namespace sixfold {
namespace {

Task<> WaitFrames(int count) {
  for (int i = 0; i < count; ++i) co_await NextFrame();
}

void HundredThousandWaits(benchmark::State& state) {
  World world;
  for (auto _ : state) {
    for (int i = 0; i < 1000; ++i) WaitFrames(100);
    for (int frame = 0; frame <= 100; ++frame) world.Step();
  }
  TimeGoal(5);
}
BENCHMARK(HundredThousandWaits);

}  // namespace
}  // namespace sixfold
