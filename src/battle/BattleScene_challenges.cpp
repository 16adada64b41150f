// The end of the challenges' battles, of the story's and the prologue's.
#include "battle/BattleScene.h"

namespace sixfold {

void BattleScene::WinChallenge() {}
Task<> BattleScene::WinArena() { co_return; }
Task<> BattleScene::WinLord() { co_return; }
Task<> BattleScene::SettleTrialBattle() { co_return; }
void BattleScene::OnTrialRoundEnd(const EventParam&) {}
void BattleScene::OnTrialBossTurnEnd(const EventParam&) {}
int BattleScene::GetTrialBossKillCount() const { return 0; }
Task<> BattleScene::WinPrologue() { co_return; }
Task<> BattleScene::SettlePrologueBossEnd() { co_return; }
Task<> BattleScene::SettleStoryBattle() { co_return; }

}  // namespace sixfold
