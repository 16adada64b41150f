// A video over the whole window. The clock is moved by hand, so that the time of decoding is part of each frame.
#include <chrono>

#include "bench/Goal.h"
#include "engine/core/World.h"
#include "engine/draw/Painter.h"
#include "engine/media/MediaSystem.h"
#include "engine/media/VideoClip.h"
#include "engine/media/VideoPlayer.h"
#include "engine/platform/SystemClock.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Renderer.h"

namespace sixfold {
namespace {

void Video(benchmark::State& state) {
  ManualClock clock;
  // Set before the world and its media system are made. Locals go in reverse order, so the clock
  // also outlasts both.
  const StandIn<SystemClock> in(clock);
  Painter painter;
  Renderer renderer;
  Bitmap window(504, 1120);
  World world;
  MediaSystem::Install(world);
  // The step holds references to the painter, the renderer and the window, which are declared
  // before the world so that they outlive it.
  world.AddStep(FrameStep::Draw, [&] {
    MediaSystem::ShowPictures();
    // Scales by 0.4, turns y upward and puts the canvas origin at the window's centre. The point
    // (630, 1400) lands on (504, 0), the upper right corner.
    painter.Begin(window, {0.4f, 0, 0, -0.4f, 252, 560});
    renderer.Draw(world, painter);
    painter.End();
  });

  Node* node = Node::Create("Video", &MakeCanvas("Canvas", SortingLayer::MainCanvas)->GetNode());
  node->Stretch();
  VideoPlayer* player = node->Add<VideoPlayer>();
  player->SetClip(Assets::Load<VideoClip>("Assets/Videos/UI/Bg_Town.mp4"));
  // The benchmark decides how many frames it runs, so the video must not end.
  player->SetLoop(true);
  node->Add<RawImage>()->SetTexture(player->GetTexture());

  // The start of playing and the first frame are timed on their own and stay out of the loop's
  // average.
  const auto start = std::chrono::steady_clock::now();
  player->Play();
  world.Step();
  const std::chrono::duration<double, std::milli> opening = std::chrono::steady_clock::now() - start;
  for (auto _ : state) world.Step();
  TimeGoal(6.5);
  Measure("until its first picture", opening.count(), "ms");
}
BENCHMARK(Video);

}  // namespace
}  // namespace sixfold
