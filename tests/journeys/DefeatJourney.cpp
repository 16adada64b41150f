// After a fight that went badly, for a player whom no guide leads: who has died, and the way back into the row.
#include <gtest/gtest.h>

#include "battle/BattleScene.h"
#include "data/CharacterData.h"
#include "data/CurrentPlayer.h"
#include "data/SaveManager.h"
#include "data/Servant.h"
#include "data/saves/BountySlotSave.h"
#include "engine/platform/TemporaryData.h"
#include "support/Encounter.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

// Puts a player in the town with three companions in the team, then checks what the screens say
// once members have died or a place is empty. Two tests force a fight to its end through Fight,
// which needs the team in its slots and leaves the game in the battle scene with the outcome
// decided. The third takes a member out instead and walks through the places where a team can
// fight. The hint text is what they compare, since it has to name the step that helps next.
class DefeatJourney : public testing::Test {
 protected:
  DefeatJourney() {
    game.StartFromTitle();
    game.Arrive("Town");
    for (const char* level : {"0", "1", "2", "3", "4"}) Player().MarkLevelCleared(level);
    Player().gold = 559;
    // Whoever is left from the start of the game would still be alive after the defeat, and the
    // roster would not be empty.
    Player().servants.clear();
    std::vector<std::string> uids;
    for (const char* id : {"InternMage", "FemaleGuardian", "Wolf"}) uids.push_back(Player().AddServant(id, 3)->UID());
    Explore().InitTeam(uids);
    SaveManager::MarkDirty();
  }
  static ExploreData& Explore() { return DataManager::GetExploreData(); }

  void Press(const std::string& path) {
    game.Press(path);
    game.Run(1);
  }
  // A hint that is not there reads as empty text, so a test can expect its absence with the same
  // comparison.
  std::string Hint() { return game.Find("TxtHint") ? game.TextOf("TxtHint") : ""; }
  void Revive(int grave) {
    game.Press(game.Find("GridContainer")->Child(grave)->FindDescendant("BtnSelect"));
    Press("BtnRevive");
  }
  // Ends a fight in which the members of these slots have died.
  void Fight(ExploreTileType type, std::vector<int> fallen, bool win) {
    ASSERT_TRUE(StepOntoEnemies({{"Wolf", 5, 0}}, type, "5"));
    GameManager::SwitchScene("Battle");
    game.Arrive("Battle");
    game.Run(1);
    // Slots count from 0. The members have to be dead before the fight is ended, so that its
    // outcome already finds them so.
    for (const int slot : fallen) Explore().GetSlots()[size_t(slot)]->battleAttributes.SetHp(0);
    ASSERT_TRUE(BattleScene::Current()->ForceBattleEnd(win));
  }

  TemporaryData data;
  TestGame game;
};

TEST_F(DefeatJourney, FromALostBossToTheGravesAndBackIntoTheRow) {
  Fight(ExploreTileType::Boss, {0, 1, 2}, false);
  game.TapThroughBubble();
  game.Run(3);
  Press("BtnConfirm");
  game.Arrive("Town");
  game.Picture("DefeatTown");
  EXPECT_EQ(Hint(), "去教堂复活同伴");
  Press("PnlTown/BtnExplore");
  EXPECT_EQ(Hint(), "去教堂复活同伴");
  Press("PnlLevelSelect/ContentGroup/BtnFormation");
  EXPECT_EQ(game.TextOf("TxtEmptyRoster"), "同伴们都倒下了\n去教堂的墓园，花金币就能唤醒他们");
  game.Picture("DefeatFormation");
  Press("PnlFormation/Window/BtnClose");
  Press("PnlLevelSelect/ContentGroup/BtnClose");

  game.Visit("Church", "OpenTomb");
  game.Run(2);
  EXPECT_EQ(Hint(), "点墓碑复活同伴，每级 100 金币");
  Revive(0);
  EXPECT_EQ(Hint(), "醒来的同伴，要去编队里重新上阵");
  game.Picture("DefeatTomb");
  Press("BtnClose");

  // The revived companion is alive but in no slot, so the empty row comes before the two who are
  // still dead. Once somebody stands in Slot0, the hint turns back to the church.
  EXPECT_EQ(Hint(), "前排没有角色");
  Press("PnlTown/BtnFormation");
  Press("CelCharacter");
  Press("Slot0");
  Press("PnlFormation/Window/BtnClose");
  EXPECT_EQ(Hint(), "去教堂复活同伴") << "two are left there";
  Press("PnlTown/BtnExplore");
  Press("BtnGo");
  EXPECT_TRUE(game.Arrive("Explore"));
}

TEST_F(DefeatJourney, TheVictoryNamesTheFallen) {
  Fight(ExploreTileType::Boss, {1}, true);
  game.Run(3);
  game.Picture("VictoryWithFallen");
  for (const int row : {0, 1, 2})
    EXPECT_EQ(game.Find("RowContainer")->Child(row)->FindDescendant("ImgDead")->Active(), row == 1) << row;
}

TEST_F(DefeatJourney, EachPlaceSpeaksOfTheTeamThatFightsThere) {
  Explore().ClearSlot(1);
  const BountySlotSave fight{.taskType = BountyTaskType::Challenge,
                             .challengeEnemyIds = {"Wolf", "Mouse", "Slime"},
                             .challengeLevels = {5, 5, 5}};
  // The same challenge in three slots: whichever of them the board's button belongs to, it leads
  // to a challenge.
  Player().SetBountySlots({fight, fight, fight}, 0);
  SaveManager::MarkDirty();
  game.Run(1);
  EXPECT_EQ(Hint(), "前排空1位");

  Press("PnlTown/BtnChallenge");
  Press("BtnNext");
  EXPECT_EQ(Hint(), "前排空1位") << "the tower is climbed with the exploration team";
  Press("BtnNext");
  EXPECT_EQ(Hint(), "前排没有角色") << "the humans have not been chosen yet";
  // Opening and closing the formation is enough to fill this team. The hint then stays away
  // although the row has a gap, because nobody is left to put there.
  Press("PnlArena/BtnFormation");
  Press("PnlFormation/Window/BtnClose");
  EXPECT_EQ(Hint(), "") << "there are only two";
  Press("TitleBar/BtnClose");

  game.Visit("Tavern", "OpenBounty");
  game.Run(1);
  Press("BtnAction");
  EXPECT_EQ(Hint(), "前排空1位");
  game.Picture("BountyWithGap");
}

}  // namespace
}  // namespace sixfold
