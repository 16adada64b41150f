#pragma once
#include "data/Enums.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

// The base of the panels from which a challenge battle starts.
class ChallengePanel : public UIBase {
 protected:
  // Takes the result of a `TryStart…`. Shows a refusal and returns false, or closes the panel and loads the battle.
  bool EnterBattle(const std::string& refusal);
  static Task<> EditFormation(FormationKey key);
};

}  // namespace sixfold
