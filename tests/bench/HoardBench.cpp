// Rules that go through all that a player owns, with 2,400 characters and 40,000 soul gems.
#include <ranges>

#include "bench/Goal.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SoulGem.h"
#include "explore/ExploreData.h"
#include "explore/screens/ResultPanel.h"
#include "roster/CharacterFilterState.h"
#include "support/LongPlayed.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

template <class Work>
void WithAHoard(benchmark::State& state, Work work) {
  // The game and the hoard are set up once, before the loop, so only `work` is timed. The passes
  // share that state: what one changes, the next one finds.
  const TestGame game(TestGame::Start::Empty);
  PlayForYears({.characters = 2400, .soulGems = 40000});
  for (auto _ : state) work();
  // One frame at 60 frames per second: a rule that stays under it need not cost a player more than
  // a frame.
  TimeGoal(16.7);
}

void FillTheFormation(benchmark::State& state) {
  WithAHoard(state, [] { DataManager::GetExploreData().FillFormationAuto({}); });
}
BENCHMARK(FillTheFormation);

void SortCharactersByAptitude(benchmark::State& state) {
  CharacterFilterState filter;
  filter.SortKey = CharacterSortKey::Aptitude;
  WithAHoard(state, [&] {
    // Only the lookup and the sorting are timed. The filter lives outside and keeps its state from
    // pass to pass.
    const ExploreData& explore = DataManager::GetExploreData();
    filter.BuildFilteredSorted(explore.GetServantsData(), explore);
  });
}
BENCHMARK(SortCharactersByAptitude);

void ListTwoHundredNewGems(benchmark::State& state) {
  WithAHoard(state, [] {
    // Takes the last 200 gems of the list, the last one first. Collecting their ids is timed too.
    std::vector<std::string> uids;
    for (const auto& gem : DataManager::GetPlayerData().soulGems | std::views::reverse | std::views::take(200))
      uids.push_back(gem->UID);
    ResultPanel::BuildSoulGemEntries(uids);
  });
}
BENCHMARK(ListTwoHundredNewGems);

}  // namespace
}  // namespace sixfold
