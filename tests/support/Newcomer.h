// A player who does what the screen asks for: taps through lines, presses what a guide points at, fights, and walks
// ahead. It presses nothing in the town unless a guide tells it to.
//
//   Newcomer player(game);
//   player.PlayUntil([] { return DataManager::GetPlayerData().IsLevelCleared("0"); });
#pragma once
#include <functional>

#include "support/TestGame.h"

// Ends the game as a crash does: only what it had saved by then is kept.
void KillGame(std::unique_ptr<TestGame>& game);

class Newcomer {
 public:
  explicit Newcomer(TestGame& game) : game(game) {}

  bool PlayUntil(const std::function<bool()>& done, int maxActs = 3000);  // false, and a failed test, if it gets stuck
  void Act();                                                             // at most one press, then a short pause
  bool ComeHome();      // plays until the town has been idle for a second
  bool IsIdleInTown();  // nothing covers the town or asks for a press

  bool picksDark = false;  // of the prologue's two crystals
  bool skipsGuides = false;
  bool takesPictures = false;  // of every guide's bubbles and holes

 private:
  bool FollowGuide();
  bool WatchStory();
  bool EnlistFairy();
  bool Dismiss();
  bool Fight();
  void Walk();
  bool CanPress(const sixfold::Node* node);  // false if it is null, covered or disabled
  bool TryPress(const std::string& path);

  TestGame& game;
  int pictures = 0;
};
