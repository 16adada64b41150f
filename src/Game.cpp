#include "Game.h"

#include "engine/core/World.h"
#include "engine/media/MediaSystem.h"
#include "engine/ui/RegisterUi.h"
#include "shell/RegisterShell.h"

namespace sixfold {

void RegisterGameClasses() {
  RegisterUiClasses();
  RegisterMediaClasses();
  RegisterShellClasses();
}

void StartGame() {
  RegisterGameClasses();
  World::Get().LoadScene("Launch")->AllowActivation();  // GameManager goes on from there
}

}  // namespace sixfold
