// Settlement of the slime showdown.
#include "battle/BattleScene.h"

namespace sixfold {

int BattleScene::GetSlimeShowdownDamageDealt() const { return 0; }
void BattleScene::OnSlimeShowdownRoundEnd(const EventParam&) {}

}  // namespace sixfold
