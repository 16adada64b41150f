// Won, lost, retreated: the settlement of exploration battles, and the way on.
#include "battle/BattleScene.h"

#include "battle/BattleSettings.h"
#include "data/DataManager.h"

namespace sixfold {

void BattleScene::EndBattle(const EventParam&) {
  BattleSettings::ApplyTimeScale(false);
  RemoveBattleEventsListener();
  battleController = {};
}

void BattleScene::KeepBattleResult() {
  for (const Data& member : DataManager::GetExploreData().GetMembers()) {
    member->SyncBattleState();
    member->CalcBattleAttributes();
  }
}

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
