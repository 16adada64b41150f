// The game can be won: a simulated player gets from the first level to the last adventure rank.
#include <gmock/gmock.h>

#include "challenges/ArenaSystem.h"
#include "data/CloudSaveService.h"
#include "data/CurrentPlayer.h"
#include "data/SaveManager.h"
#include "data/Servant.h"
#include "engine/platform/TemporaryData.h"
#include "explore/ExploreData.h"
#include "player/AutoFight.h"
#include "player/PaceTable.h"
#include "player/SimulatedNewcomer.h"
#include "player/SimulatedPlayer.h"
#include "support/TestBattle.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

TEST(WholeGame, APlainPlayerGetsToTheEnd) {
  const TemporaryData data;
  SimulatedPlayer player({.seed = 1});
  EXPECT_TRUE(player.PlayToTheEnd());
  EXPECT_THAT(player.GetDiary().problems, testing::IsEmpty());
  EXPECT_FALSE(SaveManager::HasSave()) << "a simulated game must not replace the real one";
}

// The first levels are for somebody who knows no more than the guides show, or not even that. `build/pace --newcomer`
// measures more games.
TEST(WholeGame, NewcomersGetThroughTheFirstLevels) {
  const TemporaryData data;
  constexpr int kGames = 12, kMostUnlucky = 1, kMostFallen = 10;
  const struct {
    const char* habit;
    SimulatedPlayer::Options options;
    int lastLevel;
  } newcomers[] = {
      {"follows the guides", {}, kLastNewcomerLevel},
      {"skips them, and always presses the first skill", {.tactics = Tactics::FirstSkill, .skipsGuides = true}, 4}};
  for (const auto& [habit, options, lastLevel] : newcomers) {
    SCOPED_TRACE(habit);
    int unlucky = 0, fallen = 0;
    for (int seed = 1; seed <= kGames; ++seed) {
      SimulatedPlayer::Options game = options;
      game.seed = uint64_t(seed);
      SimulatedNewcomer player(game);
      player.PlayFirstLevels(lastLevel);
      const Diary& diary = player.GetDiary();
      unlucky += !diary.problems.empty() || diary.levels[4].day.count > 3;
      for (size_t level = 0; level < 4; ++level) fallen += diary.levels[level].day.fallen;
    }
    EXPECT_LE(unlucky, kMostUnlucky);
    EXPECT_LE(fallen, kMostFallen) << "before level 4";
  }
}

// Many players keep the two whom they began with, and wear no gem yet.
TEST(WholeGame, TheFirstLordCanBeBeatenByTheFirstTwo) {
  const TemporaryData data;
  constexpr int kFights = 20, kFewestWins = 5;
  int wins = 0;
  for (int i = 0; i < kFights; ++i) {
    DataManager::InitData();
    TestBattle battle;
    const LordChallengeEntry& lord = ArenaSystem::GetLordEntries().front();
    for (int level = 0; level <= lord.unlockClearedLevel; ++level) Player().MarkLevelCleared(ToText(level));
    std::vector<std::string> team;
    for (const char* id : {"InternMage", "FemaleGuardian", "HeavyKnight"}) {
      const auto servant = Player().AddServant(id, lord.unlockClearedLevel);
      servant->rank = 1;
      team.push_back(servant->UID());
    }
    DataManager::GetExploreData().InitTeam(team);
    Player().SetLordPendingChallenge(lord.characterId);
    wins += AutoFight(battle).win;
  }
  EXPECT_GE(wins, kFewestWins);
}

// Fails when anything but the records outlives a game, or draws from the game's random numbers at times of its own.
TEST(WholeGame, ASeedPlaysTheSameGameWhateverCameBefore) {
  const TemporaryData data;
  const auto play = [](uint64_t seed, int level) {
    SimulatedPlayer player({.seed = seed});
    player.PlayTo(level);
    return Story(player.GetDiary());
  };
  CloudSaveService::Forget();  // as in a new process
  const std::string first = play(2, 21);
  play(3, 12);
  EXPECT_EQ(play(2, 21), first);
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
