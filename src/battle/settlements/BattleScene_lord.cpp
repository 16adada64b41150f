// Settlement of a lord challenge.
#include "battle/BattleScene.h"

namespace sixfold {

Task<> BattleScene::WinLord() { co_return; }

}  // namespace sixfold
