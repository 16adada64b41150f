// Rearranging the party in mid-battle.
#include "battle/BattleScene.h"

namespace sixfold {

BattleScene::SwapResult BattleScene::SwapInBattle(int, int) { return SwapResult::Invalid; }
BattleScene::SwapHint BattleScene::GetSwapHint(int, int) const { return SwapHint::Invalid; }

}  // namespace sixfold
