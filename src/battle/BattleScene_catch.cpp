// Catching enemies.
#include "battle/BattleScene.h"

namespace sixfold {

int BattleScene::CalcCatchRate(const CharacterData&, const CharacterData*) const { return 0; }
void BattleScene::ExecuteCatch(Enemy*) {}

}  // namespace sixfold
