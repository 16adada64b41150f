// Fights the pending battle in the real scene's code, from set-up to settlement, turn by turn.
#pragma once
#include <functional>
#include <string>

#include "support/TestBattle.h"

namespace sixfold {

struct FightOutcome {
  bool win = false;
  int rounds = 0;
  int phases = 0;         // of the trial's boss
  double healthLost = 0;  // of the front row, as a share of its health
  int fallen = 0;
  std::string stalemate;  // who was left, if the player gave up a fight without an end
};

enum class Tactics {
  Automatic,   // the fighters' AIs choose
  FirstSkill,  // the first skill that is offered, on the first target that lights up
};

// `wantsToCatch` is asked about each enemy in the player's turns, until it has said yes once.
FightOutcome AutoFight(TestBattle& battle, const std::function<bool(const CharacterData& enemy)>& wantsToCatch = {},
                       Tactics tactics = Tactics::Automatic);

}  // namespace sixfold
