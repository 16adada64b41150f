// The exploration as a player sees it: real presses on the scene's panel.
#include <gmock/gmock.h>

#include "data/CharacterData.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/Servant.h"
#include "engine/ui/Canvas.h"
#include "explore/ExploreData.h"
#include "explore/screens/CelExplore.h"
#include "explore/screens/CelItem.h"
#include "explore/screens/PnlExplore.h"
#include "shell/GameManager.h"
#include "shell/UIManager.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

// Plays the exploration on a small hand-made map and checks both what the panel shows and what the
// data holds. Enter puts the map into ExploreData, switches to the Explore scene and fetches the
// panel; the tests then press buttons or let time pass, and wait with Settled for a step to end.
// The player and explore references lead to the same global data that the panel works on, so a
// test can prepare a state before the scene opens. Several tests reload the save to prove that a
// change was stored and not just held in memory.
struct PnlExploreTest : testing::Test {
  PnlExploreTest() { game.WaitForScene("Title"); }

  // Around the start: chest to the left, the given tile ahead, an obstacle to the right; road beyond them.
  void Enter(ExploreTileData ahead, const char* levelId = "1") {
    // Loading has to come first, because the map it brings is replaced by the hand-made one below,
    // while the level stays the current one.
    explore.LoadLevel(levelId);
    ExploreMapData map = ExploreMapData::CreateEmpty(3, 6);
    map.startX = 1;
    for (int y = 0; y < 6; ++y)
      for (int x = 0; x < 3; ++x) map.SetTile(x, y, ExploreTileType::Road);
    ExploreRewardData chest;
    chest.gold = 30;
    chest.items.push_back({"Torch", 2});
    map.SetTile(0, 1, ExploreTileData::CreateReward(chest));
    map.SetTile(1, 1, std::move(ahead));
    map.SetTile(2, 1, ExploreTileType::Obstacle);
    explore.GetMap() = map;
    // Column 1 of the lowest row. A sideways step also climbs one row: left from (1,0) lands on
    // the chest at (0,1), right would land on the obstacle at (2,1).
    explore.SetPlayerPosDirect({1, 0});
    Enter();
  }
  // The ASSERT macros return from the function they stand in, so it must be void, and a failure
  // here does not by itself stop the test that called it.
  void Enter() {
    GameManager::SwitchScene("Explore");
    ASSERT_TRUE(game.Arrive("Explore"));
    panel = UIManager::FetchPanel<PnlExplore>();
    ASSERT_TRUE(panel);
  }
  bool Settled() {
    // A step may end in another scene, which takes the panel away. The empty reference then counts
    // as settled, and it is tested first so that IsStepping is not called on nothing.
    return game.WaitFor([&] { return !panel || !panel->IsStepping(); });
  }
  std::string Toast() { return game.TextOf("TxtTellMe"); }
  Node* Cell(int slot) { return game.Find("PnlExplore/CellContainer")->Child(slot); }
  std::string Uid(int slot) { return explore.GetSlots()[size_t(slot)] ? explore.GetSlots()[size_t(slot)]->uid : ""; }

  // Members are built in the order of their declaration, so the game exists before the references
  // below are fetched, and it is destroyed after the panel reference.
  TestGame game;
  PlayerData& player = DataManager::GetPlayerData();
  ExploreData& explore = DataManager::GetExploreData();
  Ref<PnlExplore> panel;
};

TEST_F(PnlExploreTest, WalksAndOpensAChest) {
  Enter(ExploreTileData::Create(ExploreTileType::Road));
  EXPECT_EQ(game.Find("PnlExplore/CellContainer")->ChildCount(), ExploreData::PartySize);
  EXPECT_FALSE(game.Find("PnlExplore/BtnQuit")) << "before the first level is cleared";
  game.Picture("Explore");

  const auto brightness = [&](const char* button) { return game.Find(button)->Get<CanvasGroup>()->Alpha(); };
  EXPECT_EQ(brightness("BtnLeft"), 1);
  EXPECT_LT(brightness("BtnRight"), 1) << "a roadblock";
  // A press towards an obstacle explains itself with a message, but neither moves the player nor
  // takes the buttons away.
  game.Press("BtnRight");
  EXPECT_EQ(Toast(), "此路不通");
  EXPECT_TRUE(game.Find("BtnRight"));
  EXPECT_EQ(explore.GetPlayerPos(), (GridPos{1, 0}));
  game.Run(0.1);
  game.Picture("ExploreBlocked");

  const int gold = player.Gold(), torches = player.GetBackpackCount("Torch");
  game.Press("BtnLeft");
  EXPECT_FALSE(game.Find("MoveButtonsRoot"));
  // The buttons are hidden by now, so the second step is asked for directly. Were it accepted, the
  // player would end on row 2 and not on the (0,1) expected below.
  panel->Step(0);  // a second tap
  ASSERT_TRUE(game.WaitFor([&] { return game.Find("PnlItemGain"); }));
  game.Run(0.5);
  game.Picture("ExploreGain");
  while (game.Find("PnlItemGain")) game.Tap({0, -900}), game.Run(0.4);
  ASSERT_TRUE(Settled());
  EXPECT_EQ(explore.GetPlayerPos(), (GridPos{0, 1}));
  EXPECT_EQ(player.Gold(), gold + 30);
  EXPECT_EQ(player.GetBackpackCount("Torch"), torches + 2);
  EXPECT_FALSE(game.Find("BtnLeft")) << "the map's edge";
  EXPECT_TRUE(game.Find("BtnRight"));

  game.Press("BtnAhead");
  ASSERT_TRUE(Settled());
  EXPECT_EQ(explore.GetPlayerPos(), (GridPos{0, 2}));
}

TEST_F(PnlExploreTest, WhatAChestGivesIsSavedBeforeItIsShown) {
  Enter(ExploreTileData::Create(ExploreTileType::Road));
  const int gold = player.Gold();
  game.Press("BtnLeft");
  // Waits just until the gold has arrived, not until the step is over, so that the reload falls
  // into the middle of the chest's presentation.
  ASSERT_TRUE(game.WaitFor([&] { return player.Gold() > gold; }));
  game.Frame();
  // Loading puts the stored state in place of the one in memory, so a reward or a position that
  // was not yet saved would be lost here.
  ASSERT_TRUE(SaveManager::Load());  // the program has died here
  EXPECT_EQ(player.Gold(), gold + 30);
  EXPECT_EQ(explore.GetPlayerPos(), (GridPos{0, 1}));
}

TEST_F(PnlExploreTest, ASpringFillsTheParty) {
  Enter(ExploreTileData::CreateEffect(ExploreEffectType::FullPartyHpSp));
  CharacterAttributes& tired = explore.GetMembers().front()->battleAttributes;
  tired.SetHp(1);
  tired.SetSp(0);
  // The attributes were changed behind the panel's back, so it has to be told to show them.
  panel->RefreshMembers();
  game.Press("BtnAhead");
  ASSERT_TRUE(Settled());
  EXPECT_EQ(tired.Hp(), tired.MaxHp());
  EXPECT_EQ(Toast(), "全员生命与SP已恢复");
  game.Run(0.2);
  game.Picture("ExploreSpring");
}

TEST_F(PnlExploreTest, AnEnemyMeansBattle) {
  Enter(ExploreTileData::CreateEnemyTile(ExploreTileType::Enemy, {{"Mouse", 1, 0}}));
  game.Press("BtnAhead");
  ASSERT_TRUE(game.WaitForScene("Battle"));
  // The panel went away with its scene, and the reference has become empty by itself.
  EXPECT_FALSE(panel);
  ASSERT_TRUE(explore.GetPendingEnemies());
  EXPECT_EQ(explore.GetPendingEnemies()->size(), 1u);
}

TEST_F(PnlExploreTest, SwapsPlacesOnTheSpot) {
  player.highestClearedLevel = 1;
  player.AddServant("InternMage", 1);
  // One servant in slot 0 and one in slot 4, the three slots between them empty.
  explore.InitTeam({player.servants[0]->uid, "", "", "", player.servants[1]->uid});
  Enter(ExploreTileData::Create(ExploreTileType::Road));
  const std::string first = Uid(0), second = Uid(4);
  game.Press("BtnFormation");
  EXPECT_FALSE(game.Find("MapView"));
  game.Press(Cell(0));
  game.Run(0.2);
  game.Picture("ExploreFormation");
  // Slot 3 is empty and not in the front row, so this move would leave the front without anyone
  // and is refused.
  game.Press(Cell(3));
  EXPECT_EQ(Toast(), "前排不能没有角色");
  game.Press(Cell(0));
  game.Press(Cell(4));
  EXPECT_EQ(Uid(0), second);
  EXPECT_EQ(Uid(4), first);
  EXPECT_EQ(Cell(0)->Get<CelExplore>()->UID(), second);
  game.Run(0.1);
  game.Picture("ExploreSwapped");
  // Gives earlier messages time to vanish, since the check below demands that no floating text is
  // left.
  game.Run(3);
  for (const int slot : {1, 3}) game.Press(Cell(slot));
  EXPECT_FALSE(game.Find("FloatingTexts/TxtFloating")) << "two empty places";
  // After the swap slot 4 holds the servant who began in front. With no health left, that servant
  // may not take the place of the only one standing there.
  explore.GetSlots()[4]->battleAttributes.SetHp(0);
  for (const int slot : {0, 4}) game.Press(Cell(slot));
  EXPECT_EQ(Uid(0), second) << "only a fallen one would stand in front";
  game.Press("BtnSelectCancel");
  EXPECT_TRUE(game.Find("MapView"));
  // Saved at once: quitting the program keeps it.
  game.Frame();
  // Undoes the swap in memory alone, with no frame in between that could store it. The second
  // servant can then be in front again only if the save already held the swap.
  explore.SwapSlots(0, 4);
  SaveManager::Load();
  EXPECT_EQ(Uid(0), second);
}

TEST_F(PnlExploreTest, UsesItemsFromTheBag) {
  Enter(ExploreTileData::Create(ExploreTileType::Road), "2N");
  EXPECT_EQ(Toast(), "夜幕降临 视线受阻");
  for (const char* item : {"HpPotionS", "Torch", "RevealScroll"}) player.TryAddToBackpack(item, 2);
  // Presses the list's cell for the item and returns whether the press worked, or false if the bag
  // does not show the item.
  const auto pick = [&](const char* item) {
    for (Node* cell : game.Find("List/Content")->Children())
      if (cell->Get<CelItem>()->ItemId() == item) return game.Press(cell);
    return false;
  };
  game.Press("BtnBag");
  EXPECT_FALSE(game.Find("Window/BtnUse"));
  // The torch comes last on purpose: it is still the chosen item when the use button is pressed
  // after the loop.
  for (const char* item : {"HpPotionS", "RevealScroll", "Torch"}) {
    ASSERT_TRUE(pick(item));
    game.Run(0.3);
    // Each item's tip must stay within the left and right edges of the bag's window.
    const Rect tip = Screen::Bounds(*game.Find("TipItem/Bubble")), bag = Screen::Bounds(*game.Find("PnlBag/Window"));
    EXPECT_TRUE(tip.x > bag.x && tip.Right() < bag.Right()) << item;
  }
  game.Picture("Bag");
  game.Press("Window/BtnUse");
  EXPECT_EQ(Toast(), "火把点燃了，视野恢复了正常");
  EXPECT_TRUE(explore.IsTorchLit());

  CharacterAttributes& hurt = explore.GetSlots()[0]->battleAttributes;
  hurt.SetHp(1);
  const int potions = player.GetBackpackCount("HpPotionS");
  ASSERT_TRUE(pick("HpPotionS"));
  // A potion needs a target, so the bag gives way to the choice of a party member. Cancelling
  // brings the bag back and costs nothing: after the second, completed use just one potion is
  // missing.
  game.Press("Window/BtnUse");
  EXPECT_FALSE(game.Find("PnlBag"));
  game.Picture("ExploreTarget");
  game.Press("BtnSelectCancel");
  EXPECT_TRUE(game.Find("Window/BtnUse")) << "the choice stays";
  game.Press("Window/BtnUse");
  game.Press(Cell(0));
  EXPECT_GT(hurt.Hp(), 1);
  EXPECT_EQ(player.GetBackpackCount("HpPotionS"), potions - 1);
  game.Press("Window/BtnClose");
  game.Run(0.2);
  game.Picture("ExploreTorch");
}

TEST_F(PnlExploreTest, AnIdleRunWalksItsRoute) {
  // The quit button pressed at the end is there only once a level has been cleared.
  player.highestClearedLevel = 1;
  player.RecordIdleRoute("1", {0, 1, 0});
  explore.BeginIdleRun("1");
  // Paused while the scene opens, so that the time spent on loading does not count towards the
  // first step and the waits below can be exact.
  explore.SetIdlePaused(true);
  Enter(ExploreTileData::Create(ExploreTileType::Road));
  explore.SetIdlePaused(false);
  panel->RefreshMap();
  EXPECT_FALSE(game.Find("MoveButtonsRoot"));
  // The first step falls between 2.9 and 3.4 seconds after the run goes on: the player is still on
  // row 0 now and on row 1 half a second later.
  game.Run(2.9);
  EXPECT_EQ(explore.GetPlayerPos().y, 0);
  game.Run(0.5);
  EXPECT_EQ(explore.GetPlayerPos(), (GridPos{1, 1}));
  game.Picture("ExploreIdle");
  game.Press("BtnIdleSwitch");
  game.Run(2);
  EXPECT_EQ(explore.GetPlayerPos().y, 1);
  // The route {0, 1, 0} wants a step to the right next, and 0 is straight ahead. A step of the
  // player's own that differs from the route ends the run, but is still carried out.
  game.Press("BtnAhead");
  EXPECT_EQ(Toast(), "已偏离挂机路线，挂机结束");
  EXPECT_FALSE(explore.IsIdleActive());
  ASSERT_TRUE(Settled());
  game.Press("BtnQuit");
  EXPECT_THAT(game.SpriteOf("BtnYes"), testing::HasSubstr("Danger"));
  game.Press("BtnYes");
  ASSERT_TRUE(game.WaitForScene("Town"));
  EXPECT_FALSE(explore.HasMap());
}

TEST_F(PnlExploreTest, AnIdleRunEndsWhereTheMapRefusesItsStep) {
  // The first step, 1, leads to the right from (1,0), where the obstacle at (2,1) stands.
  player.RecordIdleRoute("1", {1, 0, 0});
  explore.BeginIdleRun("1");
  Enter(ExploreTileData::Create(ExploreTileType::Road));
  ASSERT_TRUE(game.WaitFor([&] { return !explore.IsIdleActive(); }));
  EXPECT_EQ(Toast(), "已偏离挂机路线，挂机结束");
  EXPECT_TRUE(game.Find("BtnAhead"));
}

// The steps that the run has taken have led to the map's edge, and away from it again.
TEST_F(PnlExploreTest, TheStepButtonsAreRightHoweverAnIdleRunStops) {
  // Ahead, left, right: from (1,0) to (1,1), then (0,2) at the left edge, then (1,3) in the middle
  // column again.
  player.RecordIdleRoute("1", {0, -1, 1});
  explore.BeginIdleRun("1");
  Enter(ExploreTileData::Create(ExploreTileType::Road));
  const auto reaches = [&](int row) {
    return game.WaitFor([&] { return explore.GetPlayerPos().y == row && !panel->IsStepping(); });
  };
  ASSERT_TRUE(reaches(2));
  // Opening the bag pauses the run, and closing it does not resume it; that takes the switch
  // pressed further down.
  game.Press("BtnBag");
  game.Press("Window/BtnClose");
  ASSERT_TRUE(explore.IsIdlePaused());
  // In column 0 there is nothing to the left, so that button must be missing although the run, not
  // the player, made the steps.
  EXPECT_TRUE(game.Find("BtnRight") && !game.Find("BtnLeft"));
  game.Press("BtnIdleSwitch");
  ASSERT_TRUE(reaches(3));
  ASSERT_TRUE(game.WaitFor([&] { return !explore.IsIdleActive(); })) << "the route is used up";
  EXPECT_TRUE(game.Find("BtnRight") && game.Find("BtnLeft"));
  game.Run(0.3);
  game.Picture("ExploreIdleOver");
}

TEST_F(PnlExploreTest, AnIdleRunWaitsWhileThePlayerIsAskedWhetherToQuit) {
  player.highestClearedLevel = 1;
  player.RecordIdleRoute("1", {0, 0, 0});
  explore.BeginIdleRun("1");
  Enter(ExploreTileData::CreateEnemyTile(ExploreTileType::Enemy, {{"Mouse", 1, 0}}));
  game.Press("BtnQuit");
  // Longer than the three seconds or so that a run waits before a step, so a run that ignored the
  // question would have reached the enemy and lost the panel.
  game.Run(5);
  EXPECT_TRUE(panel) << "it has walked into the battle";
  game.Press("BtnNo");
  EXPECT_TRUE(game.WaitForScene("Battle"));
}

// No step follows that would save it.
TEST_F(PnlExploreTest, AnIdleRunThatEndsAtAnObstacleStaysEnded) {
  player.RecordIdleRoute("1", {0, 1, 0});
  explore.BeginIdleRun("1");
  explore.SetIdlePaused(true);
  Enter(ExploreTileData::Create(ExploreTileType::Road));
  game.Frame();
  // The route begins with 0, so a press to the right leaves it, and the obstacle keeps the player
  // in place.
  game.Press("BtnRight");
  ASSERT_FALSE(explore.IsIdleActive());
  // A run that had been ended in memory alone could come back to life with the stored state.
  ASSERT_TRUE(SaveManager::Load());
  EXPECT_FALSE(explore.IsIdleActive());
}

}  // namespace
}  // namespace sixfold
