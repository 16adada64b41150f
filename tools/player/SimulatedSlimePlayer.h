// Plays the slime adventure by its rules and with the shipped data, without screens: runs, trials and the showdown.
//
// It is a plain player. It fights automatically, looks one step ahead, uses no items, turns down merchants and gambles,
// and its rear row gives no assists.
#pragma once
#include <functional>

#include "engine/platform/Random.h"
#include "slime/SlimeAdventureSystem.h"
#include "support/TestBattle.h"

namespace sixfold {

class SimulatedSlimePlayer {
 public:
  SimulatedSlimePlayer(TestBattle& battle, uint64_t seed);  // in a game that has had no run yet

  bool PlayRun();  // whether the final boss fell
  void FightTrials();
  int FightShowdown();  // the damage dealt
  void ClaimAndEnhance();

 private:
  using Team = TestBattle::Team;

  GridPos ChooseStep();
  bool Resolve(ExploreTileData& tile);  // false when the run is lost
  bool FightOnMap(const ExploreTileData& tile);
  void TryAbsorb(const Team& enemies);
  void MeetEvent();
  void Pick(SlimeState& state, const std::vector<LevelUpChoice>& cards);
  Team TakeFittest(Team members);
  bool FightBoss(const std::string& bossId, int level, bool fullSp, bool physical, void (*promote)(Character*),
                 int rounds);

  TestBattle& battle;
  RandomSource random;
  SlimeRunState* run = nullptr;
  ExploreData::Party party;
  std::optional<AttributeKey> trained;  // the aptitude whose achievement this run is for
};

}  // namespace sixfold
