#include "Game.h"

#include "battle/RegisterBattle.h"
#include "challenges/RegisterChallenges.h"
#include "collection/RegisterCollection.h"
#include "data/SaveManager.h"
#include "engine/core/World.h"
#include "engine/media/MediaSystem.h"
#include "engine/ui/RegisterUi.h"
#include "explore/RegisterExplore.h"
#include "lucky666/RegisterLucky666.h"
#include "roster/RegisterRoster.h"
#include "shell/RegisterShell.h"
#include "slime/RegisterSlime.h"
#include "soulgem/RegisterSoulGem.h"
#include "summon_shop/RegisterSummonShop.h"
#include "town/RegisterTown.h"

namespace sixfold {

void RegisterGameClasses() {
  RegisterUiClasses();
  RegisterMediaClasses();
  RegisterShellClasses();
  RegisterBattleClasses();
  RegisterExploreClasses();
  RegisterRosterClasses();
  RegisterSummonShopClasses();
  RegisterSoulGemClasses();
  RegisterCollectionClasses();
  RegisterChallengesClasses();
  RegisterSlimeClasses();
  RegisterLucky666Classes();
  RegisterTownClasses();
}

void StartGame() {
  RegisterGameClasses();
  SaveManager::Instance();  // waits for a copy of the program that is just ending, before anything reads its files
  World::Get().LoadScene("Launch")->AllowActivation();  // GameManager goes on from there
}

}  // namespace sixfold
