// A game without a scene, for the slime adventure's rules.
#pragma once
#include <gmock/gmock.h>

#include "data/CharacterData.h"
#include "data/CurrentPlayer.h"
#include "support/SlimeRolls.h"
#include "support/TestGame.h"

namespace sixfold {

class SlimeTest : public testing::Test {
 protected:
  using Slimes = SlimeAdventureSystem;

  SlimeTest() { SeedSlimeStreams(1); }
  static SlimeAdventureData& Data() { return DataManager::GetSlimeAdventureData(); }

  // A run's record and its party, without a session.
  SlimeRunState& NewRun(Slimes::Ids front = {"GreenSlime", "RedSlime", "BlueSlime"}) {
    Data().SetFormation(front, {});
    party = Slimes::BuildFormationTeamSnapshot().value();
    return Data().StartNewRun(Slimes::GenerateMap(), {10, 0});
  }

  TestGame game{TestGame::Start::Empty};
  Slimes::Party party;
};

}  // namespace sixfold
