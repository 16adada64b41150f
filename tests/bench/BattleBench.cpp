// Battles in one call, as balancing fights thousands of them.
#include "bench/Goal.h"
#include "support/TestBattle.h"

namespace sixfold {
namespace {

void ThreeAgainstThreeForTwentyRounds(benchmark::State& state) {
  TestBattle battle;
  // All six get the same aptitude, with little strength and a huge constitution, so that both
  // sides last for all twenty rounds.
  const CharacterAttributesConfig tough{.Strength = 1, .Intelligence = 1, .Constitution = 90'000, .Agility = 9};
  const std::vector<TestBattle::Fighter> allies{{.characterId = "InternMage", .aptitude = tough},
                                                {.characterId = "FemaleGuardian", .aptitude = tough},
                                                {.characterId = "HeavyKnight", .aptitude = tough}};
  const std::vector<TestBattle::Fighter> enemies{{.characterId = "Mouse", .aptitude = tough},
                                                 {.characterId = "Wolf", .aptitude = tough},
                                                 {.characterId = "Slime", .aptitude = tough}};
  for (auto _ : state) {
    // A shorter battle does less work and would look fast, so it fails the benchmark instead of
    // giving a figure.
    if (battle.Fight(allies, enemies, 20).rounds != 20) state.SkipWithError("it ended early");
    // The clock stops here, so clearing up between two battles stays out of the time.
    state.PauseTiming();
    battle.Run(0);  // what is destroyed goes with the frame
    state.ResumeTiming();
  }
  TimeGoal(2);
}
BENCHMARK(ThreeAgainstThreeForTwentyRounds)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace sixfold
