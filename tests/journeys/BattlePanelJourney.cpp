/*
 * Checks the battle panel's party slots and buttons against the state of the fight. The fixture
 * enters one battle with five members, so the last of the six slots stays empty. Tests wait with
 * MayChoose until the player may act, pick slots by pressing their cells, and compare the whole
 * row as one string from Party. Whether an action used up the turn shows in the UID of the current
 * ally before and after it.
 */
#include <gtest/gtest.h>

#include "battle/BattleScene.h"
#include "battle_ui/CelBattle.h"
#include "battle_ui/PnlBattle.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "shell/UIManager.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

class BattlePanelJourney : public testing::Test {
 protected:
  BattlePanelJourney() {
    EXPECT_TRUE(game.WaitForScene("Title"));
    PlayerData& player = DataManager::GetPlayerData();
    player.MarkLevelCleared("1");
    std::vector<std::string> team;
    for (const char* id : {"InternMage", "FemaleGuardian", "HeavyKnight", "Wolf", "Slime"})
      team.push_back(player.AddServant(id, 1)->UID());
    DataManager::GetExploreData().InitTeam(team);
    GameManager::SwitchScene("Battle");  // without a step on the map a lone Mouse waits
    EXPECT_TRUE(game.WaitForScene("Battle"));
  }
  CelBattle* Slot(int index) { return UIManager::FetchPanel<PnlBattle>()->GetSlotCell(index); }
  // The pause lets the panel finish its reaction before Party reads the slots.
  void Pick(int slot) {
    game.Press(&Slot(slot)->GetNode());
    game.Run(0.4);
  }
  // The first letter of each member's id, a star behind whose card is marked.
  std::string Party() {
    std::string party;
    // "I*FHWS-" reads: InternMage in slot 0 with its mark on, four unmarked members, and an empty
    // sixth slot. Empty slots can be marked too, which gives "-*".
    for (int i = 0; i < ExploreData::PartySize; ++i) {
      party += Slot(i)->Data() ? Slot(i)->Data()->CharacterId().substr(0, 1) : "-";
      if (Slot(i)->GetNode().FindDescendant("ImgHighlight")->Active()) party += "*";
    }
    return party;
  }
  int BuffIcons() { return int(std::ranges::count_if(game.Find("BuffIcons")->Children(), &Node::Active)); }
  // The extra frame lets the panel settle after the cards have appeared, before marks or icons are
  // read.
  bool MayChoose() {
    const bool may = game.WaitFor([&] { return game.Find("CelInstruction"); });
    game.Frame();
    return may;
  }
  TestGame game;
};

TEST_F(BattlePanelJourney, WithinARowItIsFreeAcrossItCostsTheTurn) {
  ASSERT_TRUE(MayChoose());
  const std::string actor = BattleScene::Current()->CurrentAlly()->Uid();
  EXPECT_EQ(Party(), "I*FHWS-");
  for (Character* fighter :
       {BattleScene::Current()->GetAllies()[0].Get(), BattleScene::Current()->GetEnemies()[0].Get()})
    fighter->GetBuffController().AddBuff(BuffId::AddDefense, fighter, fighter, 9, "30%");
  game.Run(0.5);
  EXPECT_EQ(BuffIcons(), 2);
  game.Press("BtnSwap");
  EXPECT_EQ(Party(), "IFHWS-");
  game.Frame();
  EXPECT_EQ(BuffIcons(), 1) << "the enemy's would lie over the mask";
  Pick(0);
  EXPECT_EQ(Party(), "I*F*H*W*S*-*") << "whom it may change places with";
  game.Picture("BattleSwap");
  // Picking the chosen member again drops the choice, so the next two picks start a new exchange.
  Pick(0);
  EXPECT_EQ(Party(), "IFHWS-");
  Pick(0);
  Pick(1);
  EXPECT_EQ(Party(), "FIHWS-");

  game.Press("BtnCancel");
  EXPECT_EQ(Party(), "FI*HWS-");
  EXPECT_EQ(BuffIcons(), 2);
  ASSERT_TRUE(MayChoose());
  // The exchange of slots 0 and 1 stayed within the front row, so the same member still has the
  // turn.
  EXPECT_EQ(BattleScene::Current()->CurrentAlly()->Uid(), actor);

  game.Press("BtnSwap");
  // Slot 1 is in front and slot 4 behind: "FIHWS-" becomes "FSHWI-", the mask closes by itself and
  // the turn passes on.
  Pick(1);
  Pick(4);
  EXPECT_EQ(Party(), "F*SHWI-");
  EXPECT_FALSE(game.Find("FormationMask"));
  ASSERT_TRUE(MayChoose());
  EXPECT_NE(BattleScene::Current()->CurrentAlly()->Uid(), actor);
  for (int slot = 0; slot < ExploreData::PartySize; ++slot)
    EXPECT_EQ(Slot(slot)->GetNode().Scale().x, slot < ExploreData::FrontCount ? 1 : 0.85f);
}

TEST_F(BattlePanelJourney, TheWayOutIsOpenOnceALevelIsCleared) {
  ASSERT_TRUE(MayChoose());
  EXPECT_EQ(game.TextOf("BtnQuit"), "撤退");
  game.Press("BtnQuit");
  EXPECT_TRUE(game.WaitForScene("Explore"));
  EXPECT_FALSE(UIManager::FetchPanel<PnlBattle>());
}

}  // namespace
}  // namespace sixfold
