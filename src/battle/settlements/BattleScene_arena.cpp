// Settlement of an arena stage.
#include "battle/BattleScene.h"

namespace sixfold {

Task<> BattleScene::WinArena() { co_return; }

}  // namespace sixfold
