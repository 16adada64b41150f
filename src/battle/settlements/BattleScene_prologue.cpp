// Settlement of the prologue's battles.
#include "battle/BattleScene.h"

namespace sixfold {

Task<> BattleScene::WinPrologue() { co_return; }
Task<> BattleScene::SettlePrologueBossEnd() { co_return; }

}  // namespace sixfold
