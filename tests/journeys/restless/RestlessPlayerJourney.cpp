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
#include "engine/media/MediaSystem.h"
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
  constexpr size_t kNoise = 500'000;  // bytes: a visit that left its pictures or panels behind would exceed it by far
  const TemporaryData data;
  Random::Seed(1);
  TestGame game;
  ASSERT_TRUE(game.WaitForScene("Title"));
  DataManager::GetPlayerData().MarkLevelCleared("5");
  std::vector<size_t> heaps;
  std::vector<int> nodes;
  for (int round = 0; round < kRounds; ++round) {
    for (const char* scene : {"Explore", "Battle", "Town"}) {
      GameManager::SwitchScene(scene);
      ASSERT_TRUE(game.WaitForScene(scene));
      ASSERT_TRUE(game.WaitFor([&] { return !game.Find("ImgLoading"); }));
      game.Run(1);
      if (World::Get().ActiveScene() != "Explore") continue;
      // Measured where no video plays: a decoder holds some megabytes more or less, depending on its thread's timing.
      ASSERT_TRUE(game.WaitForOthers([] { return !MediaSystem::HasRetiredStreams(); }));
      heaps.push_back(TownSize::Now().heap);
    }
    for (const char* panel : {"BtnExplore", "BtnSetting"}) {
      game.Press(panel);
      game.Run(0.6);
      game.Press("BtnClose");
      game.Run(0.6);
    }
    nodes.push_back(TownSize::Now().nodes);
  }
  // Pictures are loaded and pools filled after a third.
  EXPECT_EQ(nodes.back(), nodes[kRounds / 3]);
  EXPECT_LT(heaps.back(), heaps[kRounds / 3] + kNoise);
  Settings::Reload();
}

}  // namespace
}  // namespace sixfold
