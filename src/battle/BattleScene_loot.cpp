// Gold, soul gems, cores and stars.
#include "battle/BattleScene.h"

namespace sixfold {

void BattleScene::RegisterKillGoldBonus(Character*, Character*) {}

}  // namespace sixfold
