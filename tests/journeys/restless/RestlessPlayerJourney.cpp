// Lets restless players loose on the game (RestlessPlayer.h).
//
//   ./test journeys '*RestlessPlayer*'       a few seconds, the same seeds each time
//   SIXFOLD_SEEDS=100-160 SIXFOLD_PRESSES=4000 ./test journeys '*RestlessPlayer*'       a long run
//
// A long run prints the kinds of fight that a player ended, and the panels that the players have seen so far. A failure
// names the seed and the last touches; the same seed repeats it. With SIXFOLD_PICTURES a picture of that moment is
// kept.
#include <gtest/gtest.h>

#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "journeys/restless/RestlessPlayer.h"
#include "journeys/restless/Seeds.h"
#include "shell/GameManager.h"

namespace sixfold {
namespace {

class RestlessPlayerTouches : public testing::TestWithParam<int> {};

TEST_P(RestlessPlayerTouches, NeverGetsStuck) {
  static Coverage coverage;  // of all seeds in this process
  const char* wanted = std::getenv("SIXFOLD_PRESSES");
  RestlessPlayer player(GetParam(), coverage);
  player.Play(wanted ? ParseInt(wanted).value_or(0) : 500);
  if (wanted) std::printf("%s\nseen: %s\n", player.Summary().c_str(), coverage.Summary().c_str());
  std::fflush(stdout);
}
INSTANTIATE_TEST_SUITE_P(, RestlessPlayerTouches, testing::ValuesIn(Seeds(12)), testing::PrintToStringParamName());

// Out, into a battle and home again, each time with a look at panels.
TEST(RestlessPlayerJourney, ATownVisitLeavesNothingBehind) {
  constexpr int kRounds = 30;
  constexpr size_t kNoise = 2'000'000;  // bytes: a visit that left its pictures or panels behind would exceed it by far
  const TemporaryData data;
  Random::Seed(1);
  TestGame game;
  ASSERT_TRUE(game.WaitForScene("Title"));
  DataManager::GetPlayerData().MarkLevelCleared("5");
  std::vector<TownSize> sizes;
  for (int round = 0; round < kRounds; ++round) {
    for (const char* scene : {"Explore", "Battle", "Town"}) {
      GameManager::SwitchScene(scene);
      ASSERT_TRUE(game.WaitForScene(scene));
      ASSERT_TRUE(game.WaitFor([&] { return !game.Find("ImgLoading"); }));
      game.Run(1);
    }
    for (const char* panel : {"BtnExplore", "BtnSetting"}) {
      game.Press(panel);
      game.Run(0.6);
      game.Press("BtnClose");
      game.Run(0.6);
    }
    sizes.push_back(TownSize::Now());
  }
  // Pictures are loaded and pools filled after a third. The videos' threads take and free their buffers at moments of
  // their own, so single visits lie some megabytes off in either direction: the median of ten does not.
  const auto median = [&](int from) {
    const std::span ten = std::span(sizes).subspan(size_t(from), kRounds / 3);
    std::ranges::sort(ten, {}, &TownSize::heap);
    return ten[ten.size() / 2].heap;
  };
  EXPECT_EQ(sizes.back().nodes, sizes[kRounds / 3].nodes);
  EXPECT_LT(median(kRounds * 2 / 3), median(kRounds / 3) + kNoise);
  Settings::Reload();
}

}  // namespace
}  // namespace sixfold
