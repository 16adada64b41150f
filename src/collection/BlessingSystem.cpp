#include "collection/BlessingSystem.h"

namespace sixfold {

void BlessingSystem::ApplyToBattleAttributes(CharacterAttributes&) {}
void BlessingSystem::ConsumeBattle() {}

}  // namespace sixfold
