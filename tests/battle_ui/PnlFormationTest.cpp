// Who stands where: placing, swapping and removing, by real presses.
#include "battle_ui/PnlFormation.h"

#include <gmock/gmock.h>

#include "battle_ui/FormationSlot.h"
#include "data/CharacterData.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "shell/UIManager.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

struct PnlFormationTest : testing::Test {
  PnlFormationTest() {
    DataManager::InitData();
    for (const char* id : {"InternMage", "FemaleGuardian", "HeavyKnight", "Mouse", "Slime", "Wolf"})
      player().AddServant(id, 3 + int(player().servants.size()));
  }
  static PlayerData& player() { return DataManager::GetPlayerData(); }
  void Open(FormationKey key = FormationKey::Explore) {
    panel = static_cast<PnlFormation*>(UIManager::OpenNow("PnlFormation"));
    panel->OpenWithContext(key);
    game.Run(0.4);
  }
  TestGame game{TestGame::Start::Empty};
  Ref<PnlFormation> panel;
};

TEST_F(PnlFormationTest, Looks) {
  player().servants[1]->starred = true;
  player().servants[2]->dead = true;
  DataManager::GetExploreData().AssignSlot(0, player().servants[0]->uid);
  DataManager::GetExploreData().AssignSlot(4, player().servants[1]->uid);
  Open();
  game.Picture("Formation");
  game.Press("Slots/Slot0");
  game.Run(0.3);
  game.Picture("FormationSelected");
  game.Press("Slots/Slot4");
  game.Run(0.1);
  game.Picture("FormationSwapped");
  game.Press("BtnFilter");
  game.Run(0.1);
  game.Picture("Filter");
}

}  // namespace
}  // namespace sixfold
