// Tweens: a busy screen runs a few hundred of them.
#include "bench/Goal.h"
#include "engine/tween/Tween.h"

namespace sixfold {
namespace {

void ThousandTweens(benchmark::State& state) {
  World world;
  Tweens::Install(world);
  std::vector<Node*> nodes;
  for (int i = 0; i < 250; ++i) {
    Node* node = nodes.emplace_back(Node::Create("Node"));
    Tweens::Move(node, {100, 50}, 0.5f).SetLoops(-1, LoopType::Yoyo);
    Tweens::RotateBy(node, 360, 3).SetEase(Ease::Linear).SetLoops(-1, LoopType::Incremental);
    Tweens::ShakePosition(node, 1e6f, {5, 5}, 10, 90, false);
    Sequence().Append(Tweens::ScaleTo(node, 2, 0.2f)).Append(Tweens::ScaleTo(node, 1, 0.3f)).SetLoops(-1);
  }
  world.Step();
  for (auto _ : state) Tweens::Step();
  TimeGoal(0.2);
}
BENCHMARK(ThousandTweens);

// A list that opens: each cell stops what moves it and starts anew.
void HundredCellsStopAndStart(benchmark::State& state) {
  World world;
  Tweens::Install(world);
  std::vector<Node*> nodes;
  for (int i = 0; i < 1000; ++i) Tweens::Move(nodes.emplace_back(Node::Create("Node")), {100, 50}, 1e6f);
  for (auto _ : state) {
    for (int i = 0; i < 100; ++i) {
      Tweens::Kill(nodes[size_t(i)]);
      Tweens::Move(nodes[size_t(i)], {100, 50}, 1e6f);
    }
    Tweens::Step();
  }
  TimeGoal(0.5);
}
BENCHMARK(HundredCellsStopAndStart);

}  // namespace
}  // namespace sixfold
