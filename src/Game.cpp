#include "Game.h"

#include "battle/RegisterBattle.h"
#include "engine/core/World.h"
#include "engine/media/MediaSystem.h"
#include "engine/ui/RegisterUi.h"
#include "explore/RegisterExplore.h"
#include "roster/RegisterRoster.h"
#include "shell/RegisterShell.h"
#include "town/RegisterTown.h"

namespace sixfold {

void RegisterGameClasses() {
  RegisterUiClasses();
  RegisterMediaClasses();
  RegisterShellClasses();
  RegisterBattleClasses();
  RegisterExploreClasses();
  RegisterRosterClasses();
  RegisterTownClasses();
}

void StartGame() {
  RegisterGameClasses();
  World::Get().LoadScene("Launch")->AllowActivation();  // GameManager goes on from there
}

}  // namespace sixfold
