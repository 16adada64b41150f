// A restless player touches everything at any moment: taps, double taps, long presses, drags, typing; hides the window,
// loses the network, and ends the program in any frame. Whatever happens, the game stays whole, and something always
// leads on. The seed decides the save, the network, the frame rate and the player's temper.
//   RestlessPlayer.cpp          starting and ending the program
//   RestlessPlayer_touches.cpp  what the player does
//   RestlessPlayer_checks.cpp   what must hold
#pragma once
#include <deque>
#include <map>

#include "data/GridPos.h"
#include "engine/platform/Random.h"
#include "engine/platform/TemporaryData.h"
#include "journeys/restless/Ledger.h"
#include "journeys/restless/Routes.h"
#include "journeys/restless/Sight.h"
#include "support/PlayedSave.h"
#include "support/TestGame.h"
#include "support/TestTime.h"

namespace sixfold {

struct TownSize {
  int nodes = 0;
  size_t heap = 0;
  static TownSize Now();
};

class RestlessPlayer {
 public:
  RestlessPlayer(int seed, Coverage& coverage);
  ~RestlessPlayer();

  void Play(int presses);  // fails the test, and stops, at the first thing that is wrong
  int Presses() const { return presses; }
  std::string Summary() const;

 private:
  // A new game begins with the prologue. A gifted one skips it, and finds a random roster and progress in the town.
  enum class Origin { Late, New, Early, Middle, LateAgain, Gifted, Count };

  // --- The program
  void Rewind(GameSave& save);
  void Start();
  void Restart();
  void Gift();
  void ChangeNetwork();
  void DelayAnswers();
  static const std::string& Scene() { return World::Get().ActiveScene(); }
  static bool IsPlaying() { return Scene() == "Town" || Scene() == "Explore" || Scene() == "Battle"; }

  // --- Touches
  int Roll(int sides) { return random.Range(0, sides); }
  void Act();
  void Fidget();
  void Follow(const Route& route);
  void SitBack();
  Vec2 Anywhere();
  void Tap(Vec2 at, int times = 1);
  void TapAnywhere();
  void TapControl(int times);
  void HoldControl();
  void Drag(Vec2 from, Vec2 to);
  void Type();
  std::optional<Touchable> Choose();
  Touchable ChooseInEarnest(const std::vector<Touchable>& all);
  std::optional<Touchable> ChooseAmongControls();
  int Wish(const std::string& path);
  std::string WhatLeadsOn();
  bool IsInEarnest() const;
  bool MayBeStuck() const;

  // --- Checks
  void Wait(double seconds);
  void Frames(int count, double seconds = 1.0 / 60);
  void Watch(double seconds);
  void WatchProgress();
  void WatchRewards();
  void Recount();
  void WatchMusic();
  void Audit();
  void CountTown();
  void CheckGrowth();
  void Note(const std::string& what);
  void Fail(const std::string& why);

  const int seed;
  const Origin origin = Origin(seed % int(Origin::Count));
  const bool isHasty = seed % 7 == 0;         // ends the program again and again
  const bool isHomebody = seed % 5 != 1;      // would rather see the town's panels than fight
  const bool hasSavings = seed % 11 % 3 > 0;  // 11 and 13 make these independent of the origin
  const double longestFrame = seed % 13 % 4 ? 0.1 : 1.0 / 60;
  const bool isNetworkSlow = seed % 19 % 2 == 0;
  bool isOnline = seed % 17 % 4 != 3;
  int64_t networkTime = TestTime::kNoon;

  RandomSource random{uint64_t(seed)};
  Coverage& coverage;
  TemporaryData data;
  std::unique_ptr<TestGame> game;
  std::optional<TestTime> time;
  Ledger ledger;
  bool failed = false, wantsRestart = false, isGifted = false, comesFromTitle = true;
  std::optional<double> answersDue;  // by the program's clock, while the network is silent
  int presses = 0, lastTouchable = 0, starts = 0, battles = 0, allTowns = 0, highest = 0;

  std::map<std::string, std::vector<Ref<Node>>> controls;  // by path, as last seen
  int dawdling = 0;                                        // acts since the last progress
  std::map<std::string, int> tried;                        // by path, since then
  std::set<std::string> met;           // the paths of the controls seen since then, or since the town square
  int sinceNews = 0;                   // acts since a control that was not among them, or a new round
  std::map<std::string, int> touched;  // by path, ever
  int lastSwitch = -1, lastTown = -1, lastRound = -1;
  GridPos lastPos;
  double sinceLook = 0, covered = 0, stalled = 0;  // seconds
  int wrongMusic = 0;                              // looks in a row
  int gold = 0, chaosOffset = 0, goldRises = 0;
  bool isArenaPaid = false;
  std::set<std::string> endedFights;     // their kinds
  std::pair<size_t, std::string> grown;  // the longest row of visits
  std::vector<TownSize> towns;           // at rest, since the program's start
  std::deque<std::string> history;
};

}  // namespace sixfold
