// Settlement of a bounty's battle.
#include "battle/BattleScene.h"

namespace sixfold {

void BattleScene::WinChallenge() {}

}  // namespace sixfold
