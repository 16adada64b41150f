// Fights the pending battle in the real scene's code, from set-up to settlement. Every turn is left to the fighter's
// AI, as in automatic battle, unless the player spends it on a catch.
#pragma once
#include <functional>
#include <string>

#include "support/TestBattle.h"

namespace sixfold {

struct FightOutcome {
  bool win = false;
  int rounds = 0;
  int phases = 0;         // of the trial's boss
  std::string stalemate;  // who was left, if the player gave up a fight without an end
};

// `wantsToCatch` is asked about each enemy in the player's turns, until it has said yes once.
FightOutcome AutoFight(TestBattle& battle, const std::function<bool(const CharacterData& enemy)>& wantsToCatch = {});

}  // namespace sixfold
