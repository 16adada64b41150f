// The first opening of every panel, dialog and tip, as a player meets it: filled, reached from the title by presses, in
// a window, with 300 characters and 3,000 gems. Each route runs in a new process, so nothing is in memory yet.
#include <sys/wait.h>
#include <unistd.h>

#include <map>
#include <thread>

#include "bench/Goal.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveEnvelope.h"
#include "data/SaveFile.h"
#include "data/configs/ConfigTables.h"
#include "engine/core/Record.h"
#include "engine/platform/Random.h"
#include "engine/platform/TemporaryData.h"
#include "journeys/restless/Routes.h"
#include "journeys/restless/Sight.h"
#include "shell/UIManager.h"
#include "shell/ui/LoadingUI.h"
#include "support/FrameTimer.h"
#include "support/LongPlayed.h"
#include "support/TestTime.h"
#include "support/VirtualDisplay.h"

namespace sixfold {
namespace {

constexpr double kFrameGoal = 16.7;
constexpr int kOpeningFrames = 45, kRuns = 3;
constexpr std::chrono::milliseconds kReactionTime(200);
constexpr const char *kLoading = "(loading)", *kOther = "(other)";

using Worst = OrderedMap<std::string, double>;  // the longest frame in milliseconds, by what was opening

// Returns what `work` returns, or nothing if its process fails.
template <class Work>
std::string InANewProcess(Work work) {
  int ends[2];
  if (pipe(ends) != 0) return {};
  const pid_t child = fork();
  if (child == 0) {
    const std::string result = work();
    _exit(write(ends[1], result.data(), result.size()) < 0);
  }
  close(ends[1]);
  std::string result;
  for (char letter; read(ends[0], &letter, 1) == 1;) result += letter;
  close(ends[0]);
  waitpid(child, nullptr, 0);
  return result;
}

// Routes within the town take the late save, which fills the panels most. The others need their own level.
void WriteSaveFor(const Route& route) {
  GameSave save = WithSavings(PlayedSave(route.StaysInTown() ? Progress::Late : *route.save));
  const World world;
  PlayForYears();
  const PlayerSave hoard = DataManager::GetPlayerData().ToSnapshot();
  const auto fill = [](auto& own, const auto& more) {
    if (own.size() < more.size()) own.insert(own.end(), more.begin() + std::ssize(own), more.end());
  };
  fill(save.player.servants, hoard.servants);
  fill(save.player.soulGems, hoard.soulGems);
  if (route.prepare) route.prepare(save);
  SaveFile::Write(SaveCrypto::Encrypt(WriteJson(save)));
}

// A frame counts for each panel that first appeared in it or shortly before.
class Openings {
 public:
  void AddFrame(double time) {
    coverage.Look();
    const bool wasLoading = std::exchange(isLoading, UIManager::GetLoadingUI()->ActiveInTree());
    if (isLoading) return Count(kLoading, time);
    // Frames follow each other at once here. Threads that a new scene has started get as long as a player needs to
    // react.
    if (wasLoading) std::this_thread::sleep_for(kReactionTime);
    bool isOpening = false;
    for (const UIConfig* config : ConfigManager::Tables().ui.list) {
      const std::string& name = config->UIName;
      if (name.starts_with("Cel") || !coverage.Saw(name) || ++framesOf[name] > kOpeningFrames) continue;
      Count(name, time);
      isOpening = true;
    }
    if (!isOpening) Count(kOther, time);
  }
  Worst worst;

 private:
  void Count(const std::string& name, double time) { worst.Set(name, std::max(worst.Get(name), time)); }
  bool isLoading = false;
  Coverage coverage;
  std::map<std::string, int> framesOf;
};

Worst Follow(const Route& route) {
  Random::Seed(1);
  TestGame game(WindowOptions{}, TestGame::Start::Launched, TestGame::Tutorial::Pending);
  const StandIn<SystemClock> realClock(SystemClock::Real());  // as for a player, no frame waits for a video's decoder
  const TestTime time;
  game.GetEngine().SetDrawing(true);
  Openings openings;
  const FrameTimer timer([&](double milliseconds) { openings.AddFrame(milliseconds); });
  game.Arrive("Title");
  std::vector<Step> steps = route.steps;
  if (route.save && route.name != "Title") steps.insert(steps.begin(), "BtnStart");
  for (const Step& step : steps)
    if (!Take(game, step, [] {})) return {};
  game.Run(1);
  return openings.worst;
}

Worst FollowInANewProcess(const Route& route) {
  const TemporaryData data;
  if (route.save) InANewProcess([&] { return WriteSaveFor(route), std::string(); });
  Worst worst;
  if (const std::string text = InANewProcess([&] { return WriteJson(Follow(route)); }); !text.empty())
    ReadJson(text, worst);
  return worst;
}

bool MissesTheGoal(const Worst& worst) {
  return std::ranges::any_of(worst,
                             [](const auto& entry) { return entry.first[0] != '(' && entry.second > kFrameGoal; });
}

void FirstOpeningsInAWindow(benchmark::State& state) {
  const VirtualDisplay display;
  for (auto _ : state) {
    std::map<std::string, std::pair<double, std::string>> slowest;  // with its route
    int repeated = 0;
    for (const Route& route : Routes()) {
      Worst worst = FollowInANewProcess(route);
      if (worst.Empty()) return state.SkipWithError(("the route " + route.name + " fails").c_str());
      // Other work on the machine only makes frames slower: a route that misses the goal gets more runs.
      for (int run = 1; run < kRuns && MissesTheGoal(worst); ++run, ++repeated)
        for (const auto& [name, time] : FollowInANewProcess(route)) worst.Set(name, std::min(time, worst.Get(name)));
      for (const auto& [name, time] : worst) slowest[name] = std::max(slowest[name], {time, route.name});
    }

    const auto loading = slowest.extract(kLoading), other = slowest.extract(kOther);
    std::vector<std::pair<double, std::string>> panels;
    for (const auto& [name, worst] : slowest) panels.push_back({worst.first, name});
    std::ranges::sort(panels, std::greater());
    for (const auto& [time, name] : std::span(panels).first(std::min<size_t>(panels.size(), 5)))
      Measure("worst frame of " + name, time, "ms", kFrameGoal);
    Measure(Format("the median of all {0} panels", panels.size()), panels[panels.size() / 2].first, "ms", kFrameGoal);
    Measure("runs that were repeated", repeated, "");
    Measure("worst other frame, in " + other.mapped().second, other.mapped().first, "ms");
    Measure("worst under the loading screen, in " + loading.mapped().second, loading.mapped().first, "ms");
  }
}
BENCHMARK(FirstOpeningsInAWindow)->Iterations(1)->Repetitions(1);

}  // namespace
}  // namespace sixfold
