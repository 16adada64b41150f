// Waiting: every panel, battle and effect runs on it.
#include "bench/Goal.h"
#include "engine/core/World.h"

namespace sixfold {
namespace {

class Waiter : public Component {
 public:
  Routine WaitFrames(int count) {
    for (int i = 0; i < count; ++i) co_await NextFrame();
  }
};

void MillionWaits(benchmark::State& state) {
  World world;
  Waiter* waiter = Node::Create("Waiter")->Add<Waiter>();
  for (auto _ : state) {
    for (int i = 0; i < 10000; ++i) waiter->Run(waiter->WaitFrames(100));
    for (int frame = 0; frame <= 100; ++frame) world.Step();
  }
  TimeGoal(50);
}
BENCHMARK(MillionWaits);

}  // namespace
}  // namespace sixfold
