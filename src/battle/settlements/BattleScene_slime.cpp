// Settlement of a slime run's battles.
#include "battle/BattleScene.h"

namespace sixfold {

Task<> BattleScene::WinSlimeAdventure() { co_return; }
void BattleScene::LoseSlimeAdventure() {}
Task<> BattleScene::SettleSlimeAbsorbSuccess(Data) { co_return; }

}  // namespace sixfold
