// What the tests of the challenges' rules share.
#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "support/Gems.h"
#include "support/TestGame.h"
#include "support/TestTime.h"

namespace sixfold {

struct ChallengeTest : testing::Test {
  TestGame game{TestGame::Start::Empty};
  PlayerData& player = Player();
  ExploreData& explore = DataManager::GetExploreData();

  // New servants, in the active formation from slot 0 on.
  void Field(std::initializer_list<const char*> characterIds) {
    std::vector<std::string> uids;
    for (const char* id : characterIds) uids.push_back(player.AddServant(id, 5)->UID());
    explore.InitTeam(uids);
  }
  // The rules only read the session's time; in the game, the town has fetched it.
  void FetchTime() {
    NetworkTimeService::GetUnixTimeAsync();
    game.WaitFor([] { return NetworkTimeService::TryGetSessionDayStamp().has_value(); });
  }
};

}  // namespace sixfold
