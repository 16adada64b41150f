// Who stands where: placing, swapping and removing, by real presses.
#include "battle_ui/PnlFormation.h"

#include <gmock/gmock.h>

#include "data/CharacterData.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "shell/UIManager.h"
#include "shell/ui/GuideTarget.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

struct PnlFormationTest : testing::Test {
  PnlFormationTest() {
    DataManager::InitData();
    for (const char* id : {"HeavyKnight", "Mouse", "Slime", "Wolf"})
      player().AddServant(id, 3 + int(player().servants.size()));
  }
  static PlayerData& player() { return DataManager::GetPlayerData(); }
  void Open(FormationKey key = FormationKey::Explore) {
    panel = static_cast<PnlFormation*>(UIManager::OpenNow("PnlFormation"));
    panel->OpenWithContext(key);
    game.Run(0.4);
  }
  static ExploreData& explore() { return DataManager::GetExploreData(); }
  static Servant& servant(size_t i) { return *player().servants[i]; }
  Node* RosterCell(const std::string& uid) {
    for (Node* cell : game.Find("Content")->Children())
      if (cell->Get<GuideTarget>()->Key() == "Roster_" + player().GetServantByUID(uid)->characterId) return cell;
    return nullptr;
  }
  TestGame game{TestGame::Start::Empty};
  Ref<PnlFormation> panel;
};

TEST_F(PnlFormationTest, PlacesSwapsAndRemoves) {
  const std::string first = servant(0).uid, second = servant(1).uid, third = servant(2).uid;
  servant(1).starred = true;  // stands in front of the others in the roster
  explore().AssignSlot(0, first);
  explore().AssignSlot(4, second);
  Open();
  game.Picture("Formation");

  game.Press("Slots/Slot0");
  game.Run(0.3);
  game.Picture("FormationSelected");
  game.Press("Slots/Slot4");
  EXPECT_EQ(explore().SlotIndexOf(first), 4);
  EXPECT_EQ(explore().SlotIndexOf(second), 0);
  game.Run(0.1);
  game.Picture("FormationSwapped");

  game.Press("Slots/Slot4");  // an empty slot takes the member
  game.Press("Slots/Slot2");
  EXPECT_EQ(explore().SlotIndexOf(first), 2);

  game.Press(RosterCell(third));
  game.Run(0.2);
  game.Picture("FormationPicked");
  game.Press("Slots/Slot0");  // whoever stood there goes back to the roster
  EXPECT_EQ(explore().SlotIndexOf(third), 0);
  EXPECT_EQ(explore().SlotIndexOf(second), -1);
  EXPECT_FALSE(RosterCell(second)->FindDescendant("Checkmark")->Active());

  for (const std::string& uid : {third, first}) game.Press(RosterCell(uid));
  EXPECT_TRUE(explore().GetMembers().empty());
  game.Press("BtnClose");
  EXPECT_TRUE(panel) << "nobody stands in front";
  EXPECT_EQ(game.TextOf("TxtTellMe"), "前排不能没有角色");
  game.Press(RosterCell(first));
  game.Press("Slots/Slot1");
  game.Press("BtnClose");
  EXPECT_FALSE(panel);
}

TEST_F(PnlFormationTest, AVenueTakesItsRaceOnly) {
  for (int i = 0; i < 4; ++i) player().AddServant("HeavyKnight", 20 + i);
  explore().SwitchFormation(FormationKey::ArenaHuman);
  Open(FormationKey::ArenaHuman);
  const auto isMonster = [](const auto& owned) { return owned->race == Race::Monster; };
  game.Press(RosterCell((*std::ranges::find_if(player().servants, isMonster))->uid));
  EXPECT_EQ(game.TextOf("TxtTellMe"), "该角色不符合当前场馆的种族要求");
  game.Press("BtnAutoFill");
  game.Run(0.3);
  game.Picture("FormationArena");
  EXPECT_EQ(explore().GetMembers().size(), 6u);
  for (const auto& member : explore().GetMembers()) EXPECT_EQ(member->GetRace(), Race::Human);
}

TEST_F(PnlFormationTest, MembersFromAutomaticFillingAreListedUnderAnyFilter) {
  explore().SwitchFormation(FormationKey::ArenaHuman);
  Open(FormationKey::ArenaHuman);
  game.Press("BtnFilter");
  game.Run(0.1);
  game.Press("BtnRaceMonster");
  game.Press("BtnCloseFilter");
  const std::string knight = servant(0).uid;
  EXPECT_FALSE(RosterCell(knight));
  game.Press("BtnAutoFill");
  ASSERT_TRUE(RosterCell(knight));
  EXPECT_TRUE(RosterCell(knight)->FindDescendant("Checkmark")->Active());
}

TEST_F(PnlFormationTest, TheFilterListsAnewAndKeepsTheFormation) {
  servant(2).dead = true;
  explore().AssignSlot(0, servant(0).uid);
  Open();
  EXPECT_FALSE(RosterCell(servant(2).uid)) << "the fallen are hidden at first";
  game.Press("BtnFilter");
  game.Run(0.1);
  game.Picture("Filter");
  game.Press("BtnHideFallen");
  game.Press("BtnRaceMonster");
  game.Press("BtnCloseFilter");
  EXPECT_EQ(game.TextOf("BtnFilter"), "魔物-等级倒序");
  EXPECT_TRUE(RosterCell(servant(0).uid)) << "a human, but a member";
  game.Press("BtnFilter");
  game.Press("BtnReset");
}

}  // namespace
}  // namespace sixfold
