// Settlement of the demon trial.
#include "battle/BattleScene.h"

namespace sixfold {

Task<> BattleScene::SettleTrialBattle() { co_return; }
void BattleScene::OnTrialRoundEnd(const EventParam&) {}
void BattleScene::OnTrialBossTurnEnd(const EventParam&) {}
int BattleScene::GetTrialBossKillCount() const { return 0; }

}  // namespace sixfold
