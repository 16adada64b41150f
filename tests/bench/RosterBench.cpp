// The panels that list the player's characters, over the town: the longest frame, drawing included.
#include <algorithm>
#include <thread>
#include <vector>

#include "battle_ui/PnlFormation.h"
#include "bench/Goal.h"
#include "bench/RunningGame.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "roster/screens/RosterPanels.h"
#include "shell/UIManager.h"
#include "support/LongPlayed.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

constexpr double kFrameGoal = 16.7;
constexpr int kOpeningFrames = 45, kFlicks = 3, kFlickFrames = 6, kCoastingFrames = 180;
using Frames = std::vector<double>;  // milliseconds

void EnterTown(RunningGame& game, int characters, bool spareMonsters) {
  game.WaitForTitle();
  PlayForYears({.characters = characters, .soulGems = 10 * characters});
  PlayerData& player = DataManager::GetPlayerData();
  for (auto& servant : player.servants)
    if (spareMonsters && servant->race == Race::Monster)
      servant = Servant::CreateWithUid(servant->uid, servant->characterId, servant->level, 0);
  TestGame::MarkTutorialDone();
  GameManager::SwitchScene("Town");
  for (int i = 0; i < 240; ++i) {
    game.Frame();
    std::this_thread::sleep_for(std::chrono::milliseconds(4));  // the town's video takes real time to start
  }
}

// Opens the panel, flicks its list a few times and lets it come to rest.
Frames Visit(RunningGame& game, OpenedPanel (*open)()) {
  Frames frames;
  Ref<UIBase> panel;
  frames.push_back(Milliseconds([&] {
    panel = open().Result();
    game.Frame();
  }));
  const auto run = [&](int count) {
    for (int i = 0; i < count; ++i) frames.push_back(Milliseconds([&] { game.Frame(); }));
  };
  run(kOpeningFrames - 1);

  const ScrollView& list = *panel->GetNode().GetBelow<ScrollView>();
  const Vec2 step = list.vertical ? Vec2{0, 60} : Vec2{-60, 0};
  PointerSystem& pointer = PointerSystem::Get();
  for (int flick = 0; flick < kFlicks; ++flick) {
    Vec2 finger = Screen::Bounds(list.GetNode()).Center();
    pointer.Down(finger);
    for (int i = 0; i < kFlickFrames; ++i) {
      run(1);
      pointer.Move(finger += step);
    }
    pointer.Up(finger);
    run(kCoastingFrames);
  }
  panel->Close();
  game.Frame();
  return frames;
}

void Roster(benchmark::State& state, OpenedPanel (*open)(), int characters = 300, bool spareMonsters = false) {
  RunningGame game;
  EnterTown(game, characters, spareMonsters);
  for (auto _ : state) {
    const Frames first = Visit(game, open);  // loads every picture
    // Each frame's best of three visits: what remains is the game's work, not the machine's noise.
    Frames later = Visit(game, open);
    for (int visit = 0; visit < 2; ++visit)
      std::ranges::transform(later, Visit(game, open), later.begin(), std::ranges::min);

    const auto scrolling = later.begin() + kOpeningFrames;
    Measure("longest frame of the first visit", std::ranges::max(first), "ms", kFrameGoal);
    Measure("longest frame while it opens", *std::max_element(later.begin(), scrolling), "ms", kFrameGoal);
    Measure("longest frame while it scrolls", *std::max_element(scrolling, later.end()), "ms", kFrameGoal);
    state.SetIterationTime(later[0] / 1000);
  }
  TimeGoal(kFrameGoal);
}

OpenedPanel Formation() {
  const Ref<PnlFormation> panel = co_await UIManager::OpenPanel<PnlFormation>();
  panel->Open();
  co_return panel;
}

OpenedPanel RankPanel() { return RosterPanels::Rank(); }

// The altar and its list of candidates, which a player cannot open in less than this one frame.
OpenedPanel AltarList() {
  const Ref<UIBase> panel = co_await RosterPanels::Fusion(FusionMode::Fuse);
  panel->GetNode().Find("MainSlot")->Get<Button>()->Click();
  co_return panel;
}

BENCHMARK_CAPTURE(Roster, FormationOf2400, Formation, 2400)->UseManualTime()->Iterations(1)->Repetitions(1);
BENCHMARK_CAPTURE(Roster, Characters, RosterPanels::Characters)->UseManualTime()->Iterations(1)->Repetitions(1);
BENCHMARK_CAPTURE(Roster, Rank, RankPanel)->UseManualTime()->Iterations(1)->Repetitions(1);
BENCHMARK_CAPTURE(Roster, Altar, AltarList)->UseManualTime()->Iterations(1)->Repetitions(1);
BENCHMARK_CAPTURE(Roster, BatchRelease, RosterPanels::BatchRelease, 300, true)
    ->UseManualTime()
    ->Iterations(1)
    ->Repetitions(1);

}  // namespace
}  // namespace sixfold
