// Settlement of a bounty's battle.
#include "battle/BattleScene.h"
#include "challenges/BountySystem.h"
#include "data/SaveManager.h"
#include "shell/UIManager.h"

namespace sixfold {

void BattleScene::WinChallenge() {
  FinishChallengeBattle();
  BountySystem::ReportKills(enemyExpSnapshot);
  // The bounty is settled as won here, and the panel is marked to reopen, before the scene
  // changes; the player collects the reward in town.
  BountySystem::SettleChallenge(true);
  BountySystem::MarkReopenPanel();
  SaveManager::MarkDirty("Town");
  UIManager::TellMe("挑战成功！回到酒馆领取赏金吧");
  LeaveTo("Town");
}

}  // namespace sixfold
