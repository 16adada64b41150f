#include "slime/SlimeAdventureSystem.h"

#include "engine/core/World.h"

namespace sixfold {

void SlimeAdventureSystem::SyncRunFromLiveState() {}
void SlimeAdventureSystem::SyncRunFormationFromSlots() {}
void SlimeAdventureSystem::PromoteFinalBoss(Character*) {}
int SlimeAdventureSystem::CalcAbsorbRate(const CharacterData&, const CharacterData*) { return 0; }
std::vector<std::string> SlimeAdventureSystem::AllSlimeIds() {
  return {"Slime", "RedSlime", "BlueSlime", "GreenSlime", "PurpleSlime", "LightSlime", "BlackSlime"};
}
std::shared_ptr<CharacterData> SlimeAdventureSystem::BuildCharacterData(const SlimeState&) { return nullptr; }
bool SlimeAdventureSystem::ConsumeReopenPanel() { return false; }
bool SlimeAdventureSystem::ShouldResumeDirectly() { return false; }
void SlimeAdventureSystem::ResumeRunAndEnter() {}
void SlimeAdventureSystem::ReturnToAdventureMap() {}
Task<> SlimeAdventureSystem::FinishRunInteractive(bool) { co_return; }

}  // namespace sixfold
