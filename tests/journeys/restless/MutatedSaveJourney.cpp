// Whatever the loader takes from a mutated save, the panels can show. (That it takes a save whole or not at all is
// tested in data/SaveFuzzTest.cpp.) SIXFOLD_SEEDS=100-400 tries more saves.
#include <gtest/gtest.h>

#include <climits>

#include "engine/core/Log.h"
#include "engine/platform/Random.h"
#include "engine/platform/TemporaryData.h"
#include "journeys/restless/Routes.h"
#include "journeys/restless/Seeds.h"
#include "journeys/restless/Sight.h"
#include "support/Newcomer.h"
#include "support/TestTime.h"

namespace sixfold {
namespace {

// Gives members of a record other values of their own type, so that the save still loads and its meaning breaks.
class Mutator {
 public:
  explicit Mutator(int seed) : random(uint64_t(seed)) {}
  std::string log;

  template <class Record>
  void MutateMembers(Record& record, int oneIn) {
    record.EachMember([&](const char* name, auto& member) {
      if (random.Range(0, oneIn) > 0) return;
      log += Format(" {0}", name);
      Mutate(member);
    });
  }

 private:
  template <class T, size_t size>
  T OneOf(const T (&values)[size]) {
    const T& value = values[random.Below(size)];
    log += "=" + WriteJson(value);
    return value;
  }
  void Mutate(bool& value) { value = !value; }
  void Mutate(int& value) { value = OneOf({-1, 0, 1, 2, 7, 99, 100'000, INT_MAX, INT_MIN}); }
  void Mutate(int64_t& value) { value = OneOf<int64_t>({-1, 0, INT_MAX, INT64_MAX, INT64_MIN}); }
  void Mutate(float& value) { value = OneOf({-1.f, 0.f, 1e-30f, 3e38f, -3e38f}); }
  void Mutate(std::string& value) {
    const std::string other = OneOf<std::string>({"", "x", "7N", "Wolf", "{0}<b>", lastText});
    lastText = std::exchange(value, other);
  }
  template <class T>
  void Mutate(std::vector<T>& list) {
    constexpr int kTries = 4;
    if (list.empty()) list.emplace_back();
    for (int i = 0; i < kTries && !list.empty(); ++i) {
      const size_t at = random.Range(0, 2) ? 0 : size_t(random.Below(list.size()));
      if (const int kind = random.Range(0, 10); kind == 0)
        list.erase(list.begin() + ptrdiff_t(at));
      else if (T element = list[at]; kind == 1)
        list.push_back(element);
      else
        Mutate(element), list[at] = element;
    }
  }
  template <class T>
  void Mutate(T& value) {
    if constexpr (std::is_enum_v<T>)
      value = T(random.Range(0, EnumCount<T>()));
    else if constexpr (requires { value.has_value(); })
      value.reset();
    else
      MutateMembers(value, 4);
  }

  RandomSource random;
  std::string lastText;
};

class MutatedSaveJourney : public testing::TestWithParam<int> {};

TEST_P(MutatedSaveJourney, OpensThePanelsAndSetsOut) {
  const TemporaryData data;
  Random::Seed(uint64_t(GetParam()));
  const GameSave sound = WithSavings(PlayedSave(GetParam() % 2 ? Progress::Late : Progress::Middle));
  GameSave save = sound;
  Mutator mutator(GetParam());
  mutator.MutateMembers(save.player, 4);
  mutator.MutateMembers(save.explore, 4);
  mutator.MutateMembers(save.slimeAdventure, 4);
  // The prologue and the guides would keep the player from the panels.
  save.player.completedGuides = sound.player.completedGuides;
  save.player.prologueSeen = save.player.prologueTrialDone = save.player.prologueAwakeningDone = true;
  WriteSave(save);

  TestGame game;
  game.AllowUnsaved("");  // what loading has mended is saved with the next change
  const TestTime time;
  game.Run(0.5);
  Coverage coverage;
  const auto look = [&] { coverage.Look(); };
  ASSERT_TRUE(Take(game, "BtnStart", look));
  ASSERT_TRUE(game.WaitForScene("Town"));
  for (const Route& route : Routes()) {
    if (!route.StaysInTown()) continue;
    for (const Step& step : route.steps)
      if (!Take(game, step, look, 2)) break;  // the mutation may have locked it
    const bool isBack = ComeBack(game);
    if (!isBack) game.Picture(Format("Mutated{0}", GetParam()));
    ASSERT_TRUE(isBack) << "no way out of " << route.name << " after changing" << mutator.log;
    ASSERT_EQ(Log::ErrorCount(), 0) << "on the route " << route.name << " after changing" << mutator.log;
  }
  EXPECT_TRUE(coverage.Saw("PnlCharacter")) << coverage.Summary();

  for (const char* button : {"BtnExplore", "BtnGo"}) Take(game, button, look, 4);
  Newcomer player(game);
  for (int i = 0; i < 100; ++i) player.Act();
  EXPECT_EQ(Log::ErrorCount(), 0) << "on the map, after changing" << mutator.log;
  Settings::Reload();
}
INSTANTIATE_TEST_SUITE_P(, MutatedSaveJourney, testing::ValuesIn(Seeds(2)), testing::PrintToStringParamName());

}  // namespace
}  // namespace sixfold
