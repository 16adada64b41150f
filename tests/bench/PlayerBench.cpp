// What a player gets: the real game in a real window (on a virtual display), with the processor painting every frame.
#include <sys/resource.h>

#include <chrono>
#include <filesystem>
#include <thread>

#include "Game.h"
#include "battle/BattleScene.h"
#include "battle/BattleSettings.h"
#include "bench/Goal.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/configs/ConfigTables.h"
#include "engine/core/Log.h"
#include "engine/platform/TemporaryData.h"
#include "explore/ExploreData.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlTitle.h"
#include "shell/ui/LoadingUI.h"
#include "support/Encounter.h"
#include "support/FrameTimer.h"
#include "support/Newcomer.h"
#include "support/PlayedSave.h"
#include "support/VirtualDisplay.h"

namespace sixfold {
namespace {

using Clock = std::chrono::steady_clock;

// Clock is steady, so a change of the system's time can't distort a measurement.
double MillisecondsSince(Clock::time_point start) {
  return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
}

rusage Usage() {
  rusage usage;
  getrusage(RUSAGE_SELF, &usage);
  return usage;
}

// Processor time of all threads in this process together. With several busy threads it grows
// faster than real time, so a share of one core can exceed 100%.
double ProcessorSeconds() { return double(std::clock()) / CLOCKS_PER_SEC; }

// The game in a window. Every frame is timed from its input to its picture on the display.
class WindowedGame {
 public:
  explicit WindowedGame(int width = 504, int height = 1120) : game(WindowOptions{.width = width, .height = height}) {
    game.GetEngine().SetDrawing(true);
  }

  void Enter(const std::string& scene) {
    GameManager::SwitchScene(scene);
    game.WaitForScene(scene);
    // The scene alone is not enough: while the loading screen is up, frames go to loadingFrames.
    game.WaitFor([&] { return !game.Find("ImgLoading"); });
  }
  // Sorts the frames and takes the one at that share, rounded down: of 300 frames, 0.99 gives
  // index 296, and 1 gives the slowest. It empties the list, so the next figure starts afresh.
  // There must be at least one frame.
  double TakePercentile(double share) {
    std::ranges::sort(frames);
    const double time = frames[size_t(share * double(frames.size() - 1))];
    frames.clear();
    return time;
  }

  // The order of the members matters. The data folder and the display have to exist before the
  // game starts and must outlast it, since members are destroyed in reverse.
  const TemporaryData data;
  const VirtualDisplay display;
  TestGame game;
  std::vector<double> frames, loadingFrames;  // the second while the loading screen is up

 private:
  // Stands last, so it is destroyed first and can't report a frame to lists that are gone. It
  // holds `this`, so the object has to stay where it was built.
  const FrameTimer timer{
      [this](double time) { (UIManager::GetLoadingUI()->ActiveInTree() ? loadingFrames : frames).push_back(time); }};
};

void StartToFirstFrameInAWindowAndQuit(benchmark::State& state) {
  const TemporaryData data;
  const VirtualDisplay display;
  // The game's program is expected in the same folder as this benchmark's.
  const std::string program = std::filesystem::read_symlink("/proc/self/exe").replace_filename("sixfold");
  double process = 1e9;
  for (auto _ : state) {
    const auto start = Clock::now();
    // With exec the shell turns into the game instead of waiting beside it. The quotes allow for
    // spaces in the path.
    if (std::system(("exec '" + program + "' --seconds 0.001").c_str()) != 0) return state.SkipWithError("it failed");
    process = std::min(process, MillisecondsSince(start));
  }
  TimeGoal(150);

  Log::SetQuiet(true);
  Engine engine({});
  StartGame();
  TestGame::MarkTutorialDone();
  engine.Frame(0);
  // The time starts after the first frame, because `process` already covers the way up to there.
  // The sum of both is the whole wait.
  const auto firstFrame = Clock::now();
  // Looks in each frame whether the title is there and uncovered, then ends the run. Run(10) is
  // only the limit.
  World::Get().AddStep(FrameStep::Draw, [&] {
    if (UIManager::FetchPanel<PnlTitle>() && !UIManager::GetLoadingUI()->ActiveInTree()) engine.Quit();
  });
  engine.Run(10);
  Measure("that, plus the wait until the title takes a press", process + MillisecondsSince(firstFrame), "ms", 1200);
}
BENCHMARK(StartToFirstFrameInAWindowAndQuit)->Iterations(3)->Repetitions(1)->UseRealTime();

void FramesInAWindow(benchmark::State& state) {
  const int width = int(state.range(0));
  WindowedGame windowed(width, width * 20 / 9);
  TestGame& game = windowed.game;
  // A goal of 0 is only printed, so the larger window has figures but can't miss anything.
  const double goal = width == 504 ? 8 : 0;
  for (auto _ : state) {
    game.WaitForScene("Title");
    windowed.Enter("Town");
    // Drops the frames of the way into town, so that only the town itself counts.
    windowed.frames.clear();
    for (int i = 0; i < 300; ++i) {
      game.Frame();
      std::this_thread::sleep_for(std::chrono::milliseconds(5));  // the video's decoder keeps up
    }
    Measure("town, 99th percentile", windowed.TakePercentile(0.99), "ms", goal);

    DataManager::GetExploreData().LoadLevel("3");
    windowed.Enter("Explore");
    std::map<std::string, std::vector<double>> byScene;
    Newcomer player(game);
    player.PlayUntil([&] {
      // Books the frames since the last call to the scene that is active now. They are cleared
      // afterwards, or the next call would count them again.
      std::vector<double>& scene = byScene[World::Get().ActiveScene()];
      scene.insert(scene.end(), windowed.frames.begin(), windowed.frames.end());
      windowed.frames.clear();
      // The lookup above adds a scene's key when the player first gets there, so "Town" appears
      // once the player is back. Otherwise 4,000 battle frames are enough.
      return byScene.contains("Town") || byScene["Battle"].size() > 4000;
    });
    for (const auto& [scene, name] : {std::pair{"Explore", "map"}, {"Battle", "battle"}}) {
      // Puts the scene's frames back into the list that TakePercentile reads.
      windowed.frames = byScene[scene];
      Measure(std::string(name) + ", 99th percentile", windowed.TakePercentile(0.99), "ms", goal);
    }
    Measure("not in these: worst under the loading screen", std::ranges::max(windowed.loadingFrames), "ms");
  }
}
BENCHMARK(FramesInAWindow)->Arg(504)->Arg(1080)->Iterations(1)->Repetitions(1);

// In real time, as the program runs by itself. The display's own process is not counted.
void StandingStillInAWindow(benchmark::State& state) {
  constexpr double kSeconds = 4;
  const TemporaryData data;
  const VirtualDisplay display;
  Log::SetQuiet(true);
  Engine engine({});
  StartGame();
  TestGame::MarkTutorialDone();
  engine.Run(1.5);
  for (auto _ : state)
    for (const char* scene : {"Title", "Town", "Explore", "Battle"}) {
      DataManager::GetExploreData().LoadLevel("1");
      GameManager::SwitchScene(scene);
      // Lets the scene load and settle first, as that work doesn't belong to standing still.
      engine.Run(3);
      const double before = ProcessorSeconds();
      engine.Run(kSeconds);
      // Processor seconds for each real second: 0.4 in 4 seconds are 10%, just at the goal.
      Measure(std::string(scene) + ", of one core", (ProcessorSeconds() - before) / kSeconds * 100, "%", 10);
    }
}
BENCHMARK(StandingStillInAWindow)->Iterations(1)->Repetitions(1);

// A whole automatic fight, six against four, also in real time.
void FightingInAWindow(benchmark::State& state) {
  const int width = int(state.range(0));
  const TemporaryData data;
  const VirtualDisplay display;
  Log::SetQuiet(true);
  Engine engine({.width = width, .height = width * 20 / 9});
  StartGame();
  engine.Run(1.5);
  UIManager::FetchPanel<PnlTitle>()->Close();
  WriteSave(PlayedSave(Progress::Middle));
  // Has to follow WriteSave, as it reads what that has written.
  SaveManager::Load();
  TestGame::MarkTutorialDone();
  for (auto _ : state) {
    StepOntoEnemies({{"Bear", 55, 6}, {"Wolf", 55, 6}, {"Bear", 55, 6}, {"Wolf", 55, 6}});
    BattleSettings::SetAutoBattle(true);
    GameManager::SwitchScene("Battle");
    // Current() is checked first, as there may be no battle scene yet or no longer. The first loop
    // below waits for the fight to begin, the second for its end, which is noticed to a tenth of a
    // second.
    const auto isFighting = [] { return BattleScene::Current() && BattleScene::Current()->IsFighting(); };
    while (!isFighting()) engine.Run(0.1);
    const auto start = Clock::now();
    const double before = ProcessorSeconds();
    while (isFighting()) engine.Run(0.1);
    // Seconds over milliseconds need a factor of 1,000, and percent another 100: 2 seconds of work
    // in 10,000 ms are 20%.
    Measure("of one core", (ProcessorSeconds() - before) / MillisecondsSince(start) * 1e5, "%");
  }
}
BENCHMARK(FightingInAWindow)->Arg(504)->Arg(1080)->Iterations(1)->Repetitions(1);

// Each panel as its template has it. FirstOpeningBench.cpp measures them filled.
void EveryPanelAndRegionInAWindow(benchmark::State& state) {
  WindowedGame windowed;
  TestGame& game = windowed.game;
  game.WaitForScene("Title");
  windowed.Enter("Town");
  for (auto _ : state) {
    std::pair<double, std::string> worst;
    for (const UIConfig* config : ConfigManager::Tables().ui.list) {
      if (!config->UIName.starts_with("Pnl") || config->CanvasType == CanvasEnum::Main) continue;
      // On the tests' clock a frame would wait for the town's video whenever that starts over. A player's never does.
      const StandIn<SystemClock> realClock(SystemClock::Real());
      windowed.frames.clear();
      const auto start = Clock::now();
      const Ref<UIBase> panel = UIManager::OpenNow(config->UIName);
      const double opening = MillisecondsSince(start);
      game.Run(0.5);
      // OpenNow runs outside a frame, so its time is added to the frame that follows: 10 ms of
      // opening and 8 ms of frame count as 18. This has to come before TakePercentile, which sorts
      // the list.
      windowed.frames.front() += opening;
      // Pairs compare by time first, so the name goes along with the slowest panel.
      worst = std::max(worst, {windowed.TakePercentile(1), config->UIName});
      if (panel) panel->Close();
      game.Frame();
    }
    Measure("worst frame of a first opening: " + worst.second, worst.first, "ms", 16.7);

    // Twenty levels, each plain and with "N", such as "5" and "5N": 40 maps and 40 battles one
    // after another.
    for (int level = 5; level <= 100; level += 5)
      for (const char* night : {"", "N"}) {
        DataManager::GetExploreData().LoadLevel(ToText(level) + night);
        windowed.Enter("Explore");
        windowed.Enter("Battle");
      }
    // The peak of the process's whole life, so the panels opened above count as well.
    Measure("peak memory", double(Usage().ru_maxrss) / 1024, "MB", 300);
  }
}
BENCHMARK(EveryPanelAndRegionInAWindow)->Iterations(1)->Repetitions(1);

}  // namespace
}  // namespace sixfold
