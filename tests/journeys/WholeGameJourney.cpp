// The game can be won: a simulated player gets from the first level to the last adventure rank.
#include <gmock/gmock.h>

#include "engine/platform/TemporaryData.h"
#include "player/SimulatedPlayer.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

TEST(WholeGame, APlainPlayerGetsToTheEnd) {
  SimulatedPlayer player({.seed = 1});
  EXPECT_TRUE(player.PlayToTheEnd());
  EXPECT_THAT(player.GetDiary().problems, testing::IsEmpty());
}

TEST(WholeGame, ThePlayersSaveOpensInTheTown) {
  const TemporaryData data;
  SimulatedPlayer::WriteSaveAt(12, data.folder);
  TestGame game;
  game.StartFromTitle();
  ASSERT_TRUE(game.WaitForScene("Town"));
  EXPECT_EQ(DataManager::GetPlayerData().HighestClearedLevel(), 12);
  EXPECT_EQ(DataManager::GetExploreData().GetMembers().size(), size_t(ExploreData::PartySize));
}

}  // namespace
}  // namespace sixfold
