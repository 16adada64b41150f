/*
 * Runs time at double speed during automatic battles, and at normal speed otherwise.
 */
#include "battle/BattleSettings.h"

#include "engine/core/World.h"

namespace sixfold {

void BattleSettings::ApplyTimeScale(bool inBattle) {
  Time::SetScale(inBattle && IsAutoBattle() ? AutoBattleTimeScale : 1);
}

}  // namespace sixfold
