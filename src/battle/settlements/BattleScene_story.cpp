// Settlement of the story battle.
#include "battle/BattleScene.h"

namespace sixfold {

Task<> BattleScene::SettleStoryBattle() { co_return; }

}  // namespace sixfold
