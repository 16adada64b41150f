#pragma once

#include "engine/core/PerRun.h"

namespace sixfold {

// Kept for as long as the program runs, never saved.
class BattleSettings {
 public:
  static constexpr float AutoBattleTimeScale = 2;
  static constexpr float AutoBattleTurnInterval = 0.5f;  // seconds after an enemy's turn, and after each automatic one
  static constexpr float ChainActionTurnInterval = 1;    // before the same fighter acts again

  static bool IsAutoBattle() { return *isAutoBattle || *isIdleFight; }  // allies act by their AI
  static void SetAutoBattle(bool value) { *isAutoBattle = value, *isIdleFight = false; }
  // An idle run fights automatically without changing what the player has chosen. Each fight sets it anew.
  static void SetIdleFight(bool value) { *isIdleFight = value; }
  static bool AutoBattleNoSp() { return *autoBattleNoSp; }  // automatic battle uses no SP skills
  static void SetAutoBattleNoSp(bool value) { *autoBattleNoSp = value; }
  static void ApplyTimeScale(bool inBattle);

 private:
  static inline PerRun<bool> isAutoBattle, isIdleFight, autoBattleNoSp;
};

}  // namespace sixfold
