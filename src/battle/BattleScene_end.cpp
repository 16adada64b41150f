// Won, lost, retreated: the settlement of exploration battles, and the way on.
#include "battle/BattleScene.h"

namespace sixfold {

void BattleScene::Retreat() {}
void BattleScene::Surrender() { ForceBattleEnd(false); }

bool BattleScene::ForceBattleEnd(bool win) {
  if (!battleController) return false;
  battleController->ForceEnd(win);
  return true;
}

void BattleScene::ResetRally() {
  sRallyLevelId.clear();
  sRallyLossCount = 0;
}

}  // namespace sixfold
