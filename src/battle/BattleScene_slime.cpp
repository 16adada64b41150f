// The end of the slime adventure's battles.
#include "battle/BattleScene.h"

namespace sixfold {

Task<> BattleScene::WinSlimeAdventure() { co_return; }
void BattleScene::LoseSlimeAdventure() {}
Task<> BattleScene::SettleSlimeAbsorbSuccess(Data) { co_return; }
int BattleScene::GetSlimeShowdownDamageDealt() const { return 0; }
void BattleScene::OnSlimeShowdownRoundEnd(const EventParam&) {}

}  // namespace sixfold
