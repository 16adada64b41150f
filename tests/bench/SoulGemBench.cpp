// The soul gem panel and the bulk rules of a player who owns 3,000 gems.
#include "bench/Goal.h"
#include "engine/platform/Random.h"
#include "engine/platform/TemporaryData.h"
#include "shell/UIManager.h"
#include "soulgem/screens/PnlSoulGem.h"
#include "support/Gems.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

constexpr double kFrameGoal = 16.7;

void OwnThreeThousandGems() {
  // The same seed each time gives the same gems each time, so iterations and runs can be compared.
  Random::Seed(1);
  Player().soulGems.clear();
  // The elements take turns: 3000 is 428 times 7 and 4 over, so the first four get 429 gems each
  // and the other three 428.
  for (int i = 0; i < 3000; ++i)
    Player().AddSoulGem(SoulGemSystem::CreateWithStar(Random::Range(1, 7), kFilterElements[i % 7], nullptr));
}

// The folder and the game are members, so both exist before the constructor's body fills the
// player's data. The cleared levels are optional because they may only be set after InitData.
struct GemHoard {
  GemHoard() {
    DataManager::InitData();
    TestGame::MarkTutorialDone();
    cleared.emplace(100);
    OwnThreeThousandGems();
    game.GetEngine().SetDrawing(true);
  }
  // Needs a player with at least one servant, whose gems the panel is opened for.
  void Open() { static_cast<PnlSoulGem*>(UIManager::OpenNow("PnlSoulGem"))->Open(Player().servants[0]->uid, 3); }
  Button& Find(const char* name) { return *game.Find(name)->Get<Button>(); }
  // The fusion list holds all gems.
  void OpenFusion() {
    // The panel has to be open before its tab can be found. The half second afterwards lets the
    // list settle before anything is timed.
    Open();
    Find("BtnTabFuse").Click();
    game.Run(0.5);
  }
  const TemporaryData data;
  TestGame game{TestGame::Start::Empty};
  std::optional<ClearedUpTo> cleared;
};

// Up to the first frame in which it can be seen. It was open before.
void GemPanelOpens(benchmark::State& state) {
  GemHoard hoard;
  hoard.OpenFusion();
  for (auto _ : state) {
    // Closing and the frame after it are not counted. The panel can be fetched here because
    // OpenFusion has opened it and each iteration opens it again.
    state.PauseTiming();
    UIManager::FetchPanel<PnlSoulGem>()->Close();
    hoard.game.Frame();
    state.ResumeTiming();
    hoard.Open();
    hoard.game.Frame();
  }
  TimeGoal(kFrameGoal);
}
BENCHMARK(GemPanelOpens)->UseRealTime();

// One press and the frame that shows its result.
void GemList(benchmark::State& state, const char* first, const char* second) {
  GemHoard hoard;
  hoard.OpenFusion();
  Button* buttons[] = {&hoard.Find(first), &hoard.Find(second)};
  size_t presses = 0;
  for (auto _ : state) {
    // Presses 0, 1, 2 hit the first, the second and again the first button, so filters and tabs
    // really change each time. Fusion is open at the start, which is why the upgrade tab comes
    // first in its pair.
    buttons[presses++ % 2]->Click();
    hoard.game.Frame();
  }
  TimeGoal(kFrameGoal);
}
BENCHMARK_CAPTURE(GemList, Filters, "BtnFire", "BtnAll")->UseRealTime();
BENCHMARK_CAPTURE(GemList, Sorts, "BtnSort", "BtnSortDir")->UseRealTime();
BENCHMARK_CAPTURE(GemList, ChangesMode, "BtnTabUpgrade", "BtnTabFuse")->UseRealTime();

// A fast flick: a new row in every frame.
void GemListScrolls(benchmark::State& state) {
  GemHoard hoard;
  hoard.OpenFusion();
  ScrollView& list = *hoard.game.Find("PnlSoulGem/List")->Get<ScrollView>();
  int frame = 0;
  for (auto _ : state) {
    // Frame 1 stands at 250 and frame 1399 at 349,750. Frame 1400 jumps back to 0, so the list
    // never runs out however long the measurement takes.
    list.SetPosition({0, float(++frame % 1400) * 250});
    hoard.game.Frame();
  }
  TimeGoal(kFrameGoal);
}
BENCHMARK(GemListScrolls)->UseRealTime();

// The work uses up gems, so the hoard is filled again before each iteration, outside the timing.
// The work must take its gems from Player() when it is called, since the earlier ones are gone.
template <class Work>
void WithAFreshHoard(benchmark::State& state, Work work) {
  const GemHoard hoard;
  for (auto _ : state) {
    state.PauseTiming();
    OwnThreeThousandGems();
    state.ResumeTiming();
    work();
  }
  TimeGoal(50);
}

void FuseAThousandGems(benchmark::State& state) {
  // Making the plan is timed together with the fusing, and it looks through all 3,000 gems.
  WithAFreshHoard(state, [] { SoulGemFuseSystem::FuseBatch(SoulGemFuseSystem::BuildBatchPlan(Player().soulGems)); });
}
BENCHMARK(FuseAThousandGems);

void CleanUpAThousandGems(benchmark::State& state) {
  // Takes the gems at 500 to 1499, as the end is not included: 1500 - 500 = 1000.
  WithAFreshHoard(
      state, [] { SoulGemSystem::CleanupGems({Player().soulGems.begin() + 500, Player().soulGems.begin() + 1500}); });
}
BENCHMARK(CleanUpAThousandGems);

}  // namespace
}  // namespace sixfold
