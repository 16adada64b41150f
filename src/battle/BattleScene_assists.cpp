// What the rear row gives the front.
#include "battle/BattleScene.h"

namespace sixfold {

void BattleScene::RefreshRearAssist() {}
void BattleScene::OnAssistRoundStart(const EventParam&) {}
void BattleScene::ClearAssistRecords() {}
void BattleScene::RestoreAssistElements() {}

}  // namespace sixfold
