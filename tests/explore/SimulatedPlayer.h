// A player who fights automatically, walks each level once by day and once by night, and develops the party on the way:
// experience and gems come from the real drops, ranks follow the level. Trinkets, blessings and challenges are left
// out.
#pragma once
#include <string>
#include <vector>

#include "data/configs/ExploreMapData.h"
#include "support/TestBattle.h"

class SimulatedPlayer {
 public:
  // Who takes the place of the first companions, as pulls and captures allow.
  struct Favourites {
    const char *human, *chaos, *monster;
  };
  struct Attempt {
    bool reachedBoss = false, cleared = false;  // a lost fight ends it
    int packs = 0, packRounds = 0, bossRounds = 0;
  };

  explicit SimulatedPlayer(Favourites favourites);  // starts a new game

  void PrepareFor(int level);               // recruits, ranks and gems
  Attempt Try(const std::string& levelId);  // with a rested party and a few potions; earns nothing
  void Complete(int level);                 // earns what the level gives by day and by night, without fighting
  static int LowestFrontLevel();

  // One fight of the party as it stands, on its current level.
  TestBattle::Outcome Fight(const std::vector<sixfold::EnemySpawn>& spawns);

 private:
  void Earn(const std::string& levelId);

  TestBattle battle_{TestBattle::Pace::Frames};  // each fight is synchronous by itself: one scope has a limit of waits
  Favourites favourites_;
};
