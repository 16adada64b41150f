/*
 * Plays the town through a whole test game: a test sets up the player's or the exploration's data,
 * enters the town, lets game time run, and then looks at the widgets and at the data. Both sides
 * share one state, since the fixture's references lead to the data that DataManager hands out, so
 * a change made while the town is open shows after a short run. Rewards depend on the network's
 * time, which is there only while a TestTime lives; where it is created within a test therefore
 * decides whether a claim succeeds, waits or fails.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>

#include "challenges/AdventureRankSystem.h"
#include "data/CharacterAttributes.h"
#include "data/CharacterData.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "data/configs/ConfigTables.h"
#include "explore/ExploreData.h"
#include "shell/AudioManager.h"
#include "shell/GameManager.h"
#include "shell/GameSettings.h"
#include "shell/UIManager.h"
#include "shell/ui/VenueBackground.h"
#include "support/TestGame.h"
#include "support/TestTime.h"

namespace sixfold {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

class TownTest : public testing::Test {
 protected:
  // Returns only once the title scene is up, so that each test starts from a running game.
  TownTest() { game.WaitForScene("Title"); }
  std::string Toast() { return game.TextOf("TxtTellMe"); }
  // Gives 0 both for a missing container and for an empty one, so a folded gift list needs no case
  // of its own.
  int Cells() { return game.Find("GiftContainer") ? game.Find("GiftContainer")->ChildCount() : 0; }

  // Must stay above the two references: members are initialised in the order of their declaration,
  // and the game has to exist before its data is fetched.
  TestGame game;
  PlayerData& player = DataManager::GetPlayerData();
  ExploreData& explore = DataManager::GetExploreData();
};

TEST_F(TownTest, GrowsWithThePlayer) {
  player.gold = 12345;
  game.JumpToTown();
  EXPECT_EQ(game.TextOf("ImgGoldBg"), "12345");
  for (const char* venue : {"BtnShop", "BtnWarehouse", "BtnLibrary"}) EXPECT_TRUE(game.Find(venue)) << venue;
  for (const char* venue : {"BtnChurch", "BtnTemple", "BtnTrial"}) EXPECT_FALSE(game.Find(venue)) << venue;
  game.Picture("TownNew");
  // Changed with the town already open: the new buildings have to appear within 0.6 seconds,
  // without entering the scene again.
  player.highestClearedLevel = 1;
  game.Run(0.6);
  for (const char* venue : {"BtnChurch", "BtnTemple"}) EXPECT_TRUE(game.Find(venue)) << venue;
  game.Picture("Town");

  game.Press("BtnSetting");
  EXPECT_TRUE(game.Find("PnlSetting"));
}

TEST_F(TownTest, ABuildingLeadsWhereItsSignDoes) {
  player.highestClearedLevel = 8;
  game.JumpToTown();
  game.Picture("TownWhole");
  for (const std::string venue :
       {"Shop", "Warehouse", "Church", "Library", "Blacksmith", "Tavern", "Temple", "Altar"}) {
    // The sign and the building below it are separate targets for a press, and both have to open
    // the same dialogue.
    for (const std::string& part : {"Btn" + venue, "Btn" + venue + "/Building"}) {
      ASSERT_TRUE(game.Press(part)) << part;
      // An assertion, not an expectation, because the panel is dereferenced below and would be
      // null after a failed wait.
      ASSERT_TRUE(game.WaitFor([&] { return game.Find("PnlDialogue"); })) << part;
      EXPECT_EQ(AudioManager::GetCurrentMusic(), AudioManager::GetNpcBgm(venue)) << part;
      game.Find("PnlDialogue")->Get<UIBase>()->Close();
      // Gives the closed dialogue time to go; otherwise the next wait could be met by the old
      // panel.
      game.Run(1);
    }
  }
}

TEST_F(TownTest, LeadsToTheLevels) {
  game.JumpToTown();
  game.Press("BtnExplore");
  game.Run(0.5);
  EXPECT_TRUE(game.Find("PnlLevelSelect"));
  game.Picture("TownLevels");

  // The level selection is gone before the loading screen lifts.
  explore.InitTeam({player.AddServant("InternMage", 3)->UID()});
  game.Run(0.2);
  game.Press("BtnGo");
  // Looks at every frame while the cover is up, as a panel left over for a single frame would be a
  // flaw. The cap of 60 ends the loop if the cover stays, and every fourth frame gives a picture,
  // Cover0 to Cover14 at most.
  for (int frame = 0; game.Find("ImgLoading") && frame < 60; ++frame) {
    if (World::Get().ActiveScene() == "Explore") EXPECT_FALSE(game.Find("PnlLevelSelect"));
    if (frame % 4 == 0) game.Picture("Cover" + std::to_string(frame / 4));
    game.Frame();
  }
  EXPECT_TRUE(game.Find("PnlExplore"));
}

TEST_F(TownTest, TidiesUpAfterARunThatWasCutOff) {
  const std::string uid = player.AddServant("InternMage", 3)->UID();
  explore.InitTeam({uid});
  explore.LoadLevel("0");
  // Nearly dead, so that the healing on arrival can be told from the untouched value.
  explore.GetSlots()[0]->battleAttributes.SetHp(1);
  explore.BeginIdleRun("0");
  explore.MarkFallenTip(3);
  game.JumpToTown();
  EXPECT_FALSE(explore.HasMap());
  EXPECT_FALSE(explore.IsIdleActive());
  EXPECT_GT(explore.GetSlots()[0]->BattleAttributes().Hp(), 1);
  // Consuming gives 0 because the town has already taken the 3 that were marked.
  EXPECT_EQ(explore.ConsumeFallenTip(), 0);
}

// Without the network's time the day's reward cannot be had, but that can wait.
TEST_F(TownTest, TellsWhoHasFallenBeforeItComplains) {
  explore.MarkFallenTip(1);
  game.JumpToTown();
  EXPECT_EQ(Toast(), "墓园里又多了一座墓碑...");
  game.Run(1);
  EXPECT_EQ(Toast(), "墓园里又多了一座墓碑...");
  EXPECT_TRUE(game.WaitFor([&] { return Toast() == "每日登录奖励需联网领取，请检查网络"; }));
}

// It goes on trying at each visit.
TEST_F(TownTest, ComplainsOnceAboutEachThingThatNeedsTheNetwork) {
  // Samples the toast every 0.1 seconds for 15 seconds, long enough for several messages to follow
  // one another. The set keeps each text once, however many samples saw it.
  const auto listen = [&] {
    std::set<std::string> said;
    for (int i = 0; i < 150; ++i) {
      game.Run(0.1);
      if (game.Find("TxtTellMe")) said.insert(Toast());
    }
    return said;
  };
  const std::string privileges = "晋级特权需联网领取，请检查网络";
  player.ungrantedRanks = {1};
  player.SetMonthlyCardLifetime(true);
  game.JumpToTown();
  EXPECT_THAT(listen(),
              UnorderedElementsAre(privileges, "每日奖励需联网领取，请检查网络", "每日登录奖励需联网领取，请检查网络"));
  // A second visit with nothing changed: all three complaints have been made, so silence is
  // expected.
  game.JumpToTown();
  EXPECT_THAT(listen(), IsEmpty());

  // A new promotion makes the privileges worth a new complaint, but only that one; the daily
  // rewards stay silent.
  player.SetAdventureState(1, 0b11111, 0b11111);
  EXPECT_EQ(AdventureRankSystem::TryPromote(), "");
  EXPECT_THAT(listen(), ElementsAre(privileges));
  game.JumpToTown();
  EXPECT_THAT(listen(), IsEmpty());
}

TEST_F(TownTest, ANewDayAlsoPaysWhoeverStaysInTheTown) {
  TestTime time(TestTime::kNoon + 11 * 3600);  // an hour before midnight
  player.SetMonthlyCardLifetime(true);
  const auto owned = [&] { return std::pair(player.idleTicket, player.chaosCrystal); };
  const auto takeRewards = [&] {
    int popups = 0;
    // Counts the popups until none comes within a second. The runs around the tap let a popup open
    // before it is dismissed and close before the next is looked for.
    for (; game.WaitFor([&] { return game.Find("PnlItemGain"); }, 1); ++popups) {
      game.Run(0.5);
      game.Tap({0, 900});
      game.Run(0.5);
    }
    return popups;
  };
  game.JumpToTown();
  EXPECT_EQ(takeRewards(), 2);
  EXPECT_EQ(owned(), std::pair(3, 1000));

  game.Press("BtnSetting");
  // Nine hours from 23:00 lead to 08:00 of the next day, so a second day's rewards fall due while
  // the settings are open.
  time.Sleep(9);
  game.Run(2);
  // The goods are booked at once, 3 + 3 tickets and 1000 + 1000 crystals; just the popups wait
  // until the settings are closed.
  EXPECT_EQ(owned(), std::pair(6, 2000));
  EXPECT_FALSE(game.Find("PnlItemGain")) << "it lies over the settings";
  game.Press("PnlSetting/ImgWindow/BtnClose");
  EXPECT_EQ(takeRewards(), 2);

  // Three midnights pass, yet one day is paid, 6 to 9 tickets: missed days are not made up for,
  // and two claims for the same day count once.
  time.Sleep(3 * 24);
  game.JumpToTown();  // the old town and the new one both claim
  EXPECT_EQ(takeRewards(), 2);
  EXPECT_EQ(owned(), std::pair(9, 3000));
}

TEST_F(TownTest, AClaimThatWaitsOverMidnightPaysBothDays) {
  TestTime time(TestTime::kNoon + 11 * 3600 + 1800);
  player.SetMonthlyCardLifetime(true);
  // Switches the scene directly, to get hold of the moment when the town is active but still
  // covered.
  GameManager::SwitchScene("Town");
  ASSERT_TRUE(game.WaitForScene("Town"));
  ASSERT_TRUE(game.Find("ImgLoading")) << "a claim waits for its end, as for a guide's";
  // From 23:30 to 00:30 with the claim still pending; both days are then paid, 2 * 3 tickets and 2
  // * 1000 crystals.
  time.Sleep(1);
  game.Run(3);
  EXPECT_EQ(player.idleTicket, 6);
  EXPECT_EQ(player.chaosCrystal, 2000);
}

TEST_F(TownTest, AClaimThatWaitsIsPaidIfTheNetworkComesMeanwhile) {
  player.SetMonthlyCardLifetime(true);
  GameManager::SwitchScene("Town");
  ASSERT_TRUE(game.WaitForScene("Town"));
  ASSERT_TRUE(game.Find("ImgLoading"));
  // Created only now, so that the claim has begun without the network's time.
  const TestTime time;
  NetworkTimeService::GetUnixTimeAsync();
  game.Run(3);
  EXPECT_EQ(player.chaosCrystal, 1000);
}

TEST_F(TownTest, TheRewardsComeWhenTheNetworkDoes) {
  game.JumpToTown();
  game.Run(5);
  EXPECT_EQ(player.idleTicket, 0);
  const TestTime time;
  // No new visit is made here: the open town has to find out by itself that the time can be had.
  EXPECT_TRUE(game.WaitFor([&] { return game.Find("PnlItemGain"); }, 65));
  EXPECT_EQ(player.idleTicket, 3);
}

TEST_F(TownTest, OffersGifts) {
  const ConfigOverride configs{{{"Assets/Configs/SkinGiftConfigs/Test.json", R"([
      {"giftId": "A", "giftName": "星夜礼包", "characterId": "InternMage", "skinId": "Star", "iconPath": "Assets/Sprites/UI/Item/Item_ChaosCrystal.png"},
      {"giftId": "B", "giftName": "烈焰礼包", "characterId": "HeavyKnight", "skinId": "Fire", "textColor": "#FFB95A"},
      {"giftId": "C", "giftName": "远方礼包", "unlockClearedLevel": 9}])"},
                                {"Assets/Configs/SkinConfigs/Test.json", "[]"}}};
  GameSettings::SetTownGiftsExpanded(false);
  game.JumpToTown();
  EXPECT_FALSE(game.Find("BtnGiftToggle"));
  // Enough for A and B, which name no level, while C asks for 9: hence the 2 on the button.
  player.highestClearedLevel = 3;
  game.Run(0.6);
  EXPECT_EQ(game.TextOf("BtnGiftToggle"), "展开(2)");
  EXPECT_EQ(Cells(), 0);
  game.Press("BtnGiftToggle");
  EXPECT_TRUE(GameSettings::TownGiftsExpanded());
  EXPECT_EQ(game.TextOf("BtnGiftToggle"), "收起");
  EXPECT_EQ(Cells(), 2);
  game.Run(0.5);
  game.Picture("TownGifts");
  // Has to be announced before the press that causes it. The skin table was replaced by an empty
  // one, so A's skin can't be found.
  game.ExpectError("礼包/皮肤配置缺失：A");  // the press reaches the gift's panel, which finds no skin
  game.Press(game.Find("GiftContainer")->Child(0));

  // Owning the skin takes gift A off the list, which leaves B as the only cell.
  player.UnlockSkin("InternMage", "Star");
  game.Run(0.6);
  EXPECT_EQ(Cells(), 1);
  EXPECT_EQ(game.TextOf("CelGift"), "烈焰礼包");
  game.Press("BtnGiftToggle");
  EXPECT_EQ(game.TextOf("BtnGiftToggle"), "展开(1)");
}

}  // namespace
}  // namespace sixfold
