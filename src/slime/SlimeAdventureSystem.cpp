#include "slime/SlimeAdventureSystem.h"

namespace sixfold {

void SlimeAdventureSystem::SyncRunFromLiveState() {}
void SlimeAdventureSystem::PromoteFinalBoss(Character*) {}
int SlimeAdventureSystem::CalcAbsorbRate(const CharacterData&, const CharacterData*) { return 0; }

}  // namespace sixfold
