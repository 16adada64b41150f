// An impatient finger taps on where something else has come up by now. It answers no question and pays for nothing; and
// who knows the way loses no tap.
#include <gmock/gmock.h>

#include "battle/Ally.h"
#include "battle/BattleScene.h"
#include "battle/BattleSettings.h"
#include "battle/SpUtil.h"
#include "challenges/ArenaSystem.h"
#include "data/CharacterData.h"
#include "data/CurrentPlayer.h"
#include "data/SaveManager.h"
#include "data/Servant.h"
#include "engine/platform/TemporaryData.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "explore/ExploreData.h"
#include "shell/UIManager.h"
#include "support/Encounter.h"
#include "support/SlimeRolls.h"
#include "support/TestGame.h"
#include "support/TestTime.h"
#include "town/screens/PnlPrologue.h"

namespace sixfold {
namespace {

using testing::HasSubstr;
using Slimes = SlimeAdventureSystem;
using Tile = ExploreTileData;

// Tap and TapUntil pause unevenly, while TapBriskly keeps a steady beat and measures the time.
// Many tests tap until something new comes up, tap on at the same place, and then check that it is
// still there.
class QuickTapsJourney : public testing::Test {
 protected:
  static ExploreData& Explore() { return DataManager::GetExploreData(); }
  static SlimeAdventureData& Data() { return DataManager::GetSlimeAdventureData(); }

  // A finger doesn't hit one point twice.
  static constexpr Vec2 kAside{70, 0};
  // The count in taps goes on from call to call, so the rhythm does not start anew: the first
  // pauses are 0.25, 0.15 and 0.1 seconds. Every second tap of one call lands 70 to the right.
  void Tap(Vec2 at, int times = 1) {
    constexpr double kPauses[] = {0.1, 0.25, 0.15};
    for (int i = 0; i < times; ++i) game.Tap(i % 2 ? at + kAside : at), game.Run(kPauses[++taps % 3]);
  }
  void Tap(Node* node, int times = 1) {
    ASSERT_TRUE(node);
    // The place is worked out once, before the first tap; the later taps hit it even when the node
    // has moved or is gone.
    Tap(Screen::Bounds(*node).Center(), times);
  }
  void Tap(const char* path, int times = 1) { Tap(game.Find(path), times); }
  void TapUntil(Vec2 at, const std::function<bool()>& done) {
    // The condition is asked before each tap, so none falls once the awaited thing is there; the
    // taps that put it to the test are the caller's. After 100 taps it gives up and fails.
    for (int tries = 0; tries < 100 && !done(); ++tries) Tap(at);
    EXPECT_TRUE(done());
  }
  static Vec2 WhereBothLie(Rect a, Rect b) {
    // For heights from -600 to -500 and from -560 to -400 the overlap is -560 to -500, so y is
    // -530. Where nothing overlaps, or one of them misses x = 0, the expectation fails.
    const Vec2 at{0, (std::max(a.y, b.y) + std::min(a.Top(), b.Top())) / 2};
    EXPECT_TRUE(a.Contains(at) && b.Contains(at));
    return at;
  }
  // Taps four times a second at one place, and returns how many seconds that took.
  double TapBriskly(Vec2 at, const std::function<bool()>& done) {
    const double start = Time::Now();
    // Two frames for the tap itself come off the pause, so that the beat stays at a quarter
    // second. Giving up after 100 taps is not reported here: the time, about 25 seconds, breaks
    // the caller's limit.
    for (int tries = 0; tries < 100 && !done(); ++tries) game.Tap(at), game.Run(0.25 - 2 / 60.);
    return Time::Now() - start;
  }
  void AwaitQuestion() {
    ASSERT_TRUE(game.WaitFor([&] { return game.Find("RecCommon"); }));
    game.Run(0.4);
  }
  std::string Question() { return game.TextOf("TxtMessage"); }

  static std::string WhatIsSeen() {
    std::string seen;
    for (const Graphic* graphic : World::Get().FindAll<Graphic>()) {
      const Text* text = graphic->GetNode().Get<Text>();
      // Paths and texts are all that counts: a graphic that comes, goes or reads differently is a
      // change, another colour or sprite is not.
      seen += graphic->GetNode().Path() + (text ? text->GetText() : "") + "\n";
    }
    return seen;
  }
  // A double tap changes something, and the next one changes it back.
  void ExpectSwitch(const char* control) {
    // A movement still under way would change what is seen without any tap.
    game.Run(1);
    const std::string before = WhatIsSeen();
    const Vec2 at = Screen::Bounds(*game.Find(control)).Center();
    for (const bool isOn : {true, false}) {
      // Were both taps heard, the second would undo the first, and the first round would find
      // nothing changed.
      game.Tap(at), game.Run(0.1), game.Tap(at + Vec2{40, 0}), game.Run(1);
      EXPECT_EQ(WhatIsSeen() != before, isOn) << control;
    }
  }

  void GoToTown() {
    game.StartFromTitle();
    game.Arrive("Town");
    Player().MarkLevelCleared("4");
    Player().crystal = 1000;
    // The test at the grave expects all 1000 to be left.
    Player().gold = 1000;
    Explore().InitTeam({Player().AddServant("HeavyKnight", 100)->UID()});
    SaveManager::MarkDirty();
    game.Run(0.7);
  }
  // A slime run on a single path: the start, these tiles, and the final boss.
  void EnterRun(std::vector<Tile> tiles) {
    game.Arrive("Title");
    Player().MarkLevelCleared("1");
    tiles.insert(tiles.begin(), Tile::Create(ExploreTileType::Road));
    tiles.push_back(BuildBossTile());
    // The size has to be read before the tiles are moved. A single road passed in gives three
    // tiles: the start at y = 0, the road at 1, the boss at 2.
    ExploreMapData map = ExploreMapData::CreateEmpty(1, int(tiles.size()));
    map.tiles = std::move(tiles);
    Data().SetFormation(Slimes::FirstRunFrontIds(), Slimes::FirstRunBackIds());
    Slimes::EnterRunSession(Data().StartNewRun(std::move(map), {0, 0}), true);
    game.Arrive("Explore");
    game.Run(0.5);
  }

  TemporaryData data;
  TestGame game;
  int taps = 0;
};

TEST_F(QuickTapsJourney, GrownSlimesAreNotReplacedByWeakOnes) {
  Data().GetCommittedSlime("Slime").Level = 20;
  EnterRun({});
  Slimes::FinishRunInteractive(false);
  AwaitQuestion();
  // The first tap answers the question at hand and brings up the next one; the other two fall on
  // that and must leave it open.
  Tap("BtnYes", 3);
  EXPECT_THAT(Question(), HasSubstr("史莱姆 Lv.20 → Lv.1"));
  EXPECT_THAT(game.SpriteOf("BtnYes"), HasSubstr("Danger"));
}

TEST_F(QuickTapsJourney, WhatWasWonIsNotStakedAgain) {
  EnterRun({Tile::Create(ExploreTileType::Event)});
  Data().AddPoints(100);
  // The first gamble wins and a second would lose. 100 points staked become 200; a hasty second
  // yes would stake those again, and they would not be there at the end.
  SteerSlimeEvent(SlimeEventType::Gamble, {true, false});
  Tap("BtnAhead");
  AwaitQuestion();
  Tap("BtnYes", 3);
  EXPECT_EQ(Data().Points(), 200);
  EXPECT_THAT(Question(), HasSubstr("要继续押上全部吗？"));
}

TEST_F(QuickTapsJourney, ALordsRewardPaysForNoOtherFight) {
  GoToTown();
  ASSERT_EQ(ArenaSystem::TryStartLordChallenge(ArenaSystem::GetCurrentLordEntry()->characterId), "");
  GameManager::SwitchScene("Battle");
  game.Arrive("Battle");
  game.Run(1);
  ASSERT_TRUE(BattleScene::Current()->ForceBattleEnd(true));
  ASSERT_TRUE(game.WaitFor([&] { return game.Find("PnlItemGain"); }));
  // The button does not exist yet while the first taps fall, so its place is given in numbers. The
  // check below makes sure that it really comes to lie there, as otherwise the last taps would
  // prove nothing.
  const Vec2 whereYesWillBe{210, -200};
  TapUntil(whereYesWillBe, [&] { return game.Find("RecCommon"); });
  EXPECT_TRUE(Screen::Bounds(*game.Find("BtnYes")).Contains(whereYesWillBe));
  Tap(whereYesWillBe, 3);
  EXPECT_THAT(Question(), HasSubstr("再次挑战"));
}

TEST_F(QuickTapsJourney, WhoTapsASweepsRewardsAwaySweepsOnce) {
  GoToTown();
  Player().MarkCodexUnlocked(ArenaSystem::GetCurrentLordEntry()->characterId);
  Player().sweepTicket = 9;
  Tap("PnlTown/BtnChallenge");
  game.Run(0.7);
  Tap("BtnSweepToggle");
  const Vec2 sweep = Screen::Bounds(*game.Find("BtnChallenge")).Center();
  game.Run(0.5);
  Tap(sweep);
  ASSERT_TRUE(game.Find("PnlItemGain"));
  // One ticket of 9 went with the tap before. These taps close the rewards, and the three after
  // them lie on the sweep button again without taking a second ticket.
  TapUntil(sweep, [&] { return !game.Find("PnlItemGain"); });
  Tap(sweep, 3);
  EXPECT_EQ(Player().sweepTicket, 8);
}

TEST_F(QuickTapsJourney, WhoTapsAFilmAwayCastsNoOtherSpSkill) {
  GoToTown();
  Explore().InitTeam({Player().AddServant("Jeanne", 50)->UID(), Player().AddServant("Jeanne", 50)->UID()});
  ASSERT_TRUE(StepOntoEnemies({{"Bear", 99, 0}}));
  GameManager::SwitchScene("Battle");
  game.Arrive("Battle");
  ASSERT_TRUE(game.WaitFor([&] { return game.Find("CelInstruction"); }));
  // Both allies need the points, or the second could not cast anyway and its silence would prove
  // nothing.
  for (const Ref<Character>& ally : BattleScene::Current()->GetAllies()) SpUtil::GainSp(ally.Get(), 100);
  game.Press("BtnSwap"), game.Press("BtnCancel");  // which lists the skills anew
  game.Run(0.5);
  const Vec2 spSkill = Screen::Bounds(*game.Find("SpMark")).Center();
  const std::string first = BattleScene::Current()->CurrentAlly()->Uid();
  Tap(spSkill);
  EXPECT_TRUE(game.WaitFor([&] { return game.Find("RawVideo"); }));
  TapUntil(spSkill, [&] { return game.Find("SpMark"); });
  const std::string second = BattleScene::Current()->CurrentAlly()->Uid();
  // The turn has passed on, so the mark now belongs to the other ally's skill; had a tap cast that
  // too, the turn would have moved again.
  EXPECT_NE(second, first);
  Tap(spSkill, 3);
  EXPECT_EQ(BattleScene::Current()->CurrentAlly()->Uid(), second);
  EXPECT_TRUE(game.Find("SpMark"));
}

TEST_F(QuickTapsJourney, ADoubleTapTurnsAutomaticFightingOn) {
  GoToTown();
  ASSERT_TRUE(StepOntoEnemies({{"Bear", 99, 0}}));
  GameManager::SwitchScene("Battle");
  game.Arrive("Battle");
  ASSERT_TRUE(game.WaitFor([&] { return game.Find("CelInstruction"); }));
  game.Run(0.5);
  const Vec2 toggle = Screen::Bounds(*game.Find("BtnAuto")).Center();
  for (const bool isOn : {true, false}) {
    game.Tap(toggle), game.Run(0.1), game.Tap(toggle + kAside), game.Run(0.5);
    EXPECT_EQ(BattleSettings::IsAutoBattle(), isOn);
  }
}

TEST_F(QuickTapsJourney, ADoubleTapTurnsASwitchOnce) {
  GoToTown();
  game.Run(5);  // until the town has said all
  game.Press("BtnSetting");
  ExpectSwitch("BtnMusicMute");
  game.Press("PnlSetting/ImgWindow/BtnClose");
  game.Run(0.5);
  game.Press("BtnFormation");
  game.Run(0.5);
  game.Press("PnlFormation/Window/BtnFilter");
  ExpectSwitch("BtnHideFallen");
  game.Press("BtnCloseFilter");
  game.Press("PnlFormation/Window/BtnClose");
  game.Run(0.5);
  game.Press("BtnCharacter");
  ExpectSwitch("BtnHideUi");
  game.Press("SoulGemRoot/Slot0/BtnSlot");
  ExpectSwitch("Elements/BtnFire");
}

TEST_F(QuickTapsJourney, ADoubleTapTradesOnce) {
  GoToTown();
  Player().AddBossCore(CoreType(0), 8);
  game.Visit("Blacksmith", "OpenTrinket", "Exchange");
  game.Run(0.5);
  Tap(game.Find("ExchangeRoot/Src")->Child(0));
  Tap(game.Find("ExchangeRoot/Dst")->Child(1));
  game.Run(0.5);
  const Vec2 exchange = Screen::Bounds(*game.Find("BtnExchange")).Center();
  for (int trades = 1; trades <= 2; ++trades) {
    game.Tap(exchange), game.Run(0.1), game.Tap(exchange + kAside), game.Run(0.5);
    EXPECT_EQ(Player().GetBossCoreCount(CoreType(1)), trades);
  }
}

// The second tap would find nothing left to buy, and its refusal would replace the good news.
TEST_F(QuickTapsJourney, ADoubleTapIsToldWhatItBought) {
  GoToTown();
  Player().MarkLevelCleared("60");
  for (int core = 0; core < 3; ++core) Player().AddBossCore(CoreType(core), 10);
  const auto buy = [&](const char* goods, const char* button) {
    game.Run(0.5);
    game.Press(goods);
    game.Run(0.5);
    const Vec2 at = Screen::Bounds(*game.Find(button)).Center();
    // The message is read 0.2 seconds after the second tap: soon enough to be still up, and late
    // enough for a refusal to have taken its place.
    game.Tap(at), game.Run(0.1), game.Tap(at + kAside), game.Run(0.2);
    return game.TextOf("TxtTellMe");
  };
  game.Visit("Shop", "OpenShop");
  EXPECT_THAT(buy("CelShopItem", "PnlShop/Window/BtnConfirm"), HasSubstr("购买成功"));
  game.Press("PnlShop/Window/BtnClose");
  game.Run(0.5);
  game.Visit("Blacksmith", "OpenTrinket", "Craft");
  EXPECT_THAT(buy("CelTrinket", "BtnCraft"), HasSubstr("获得饰品"));
}

TEST_F(QuickTapsJourney, WhoTapsTheFormationAwayTakesNoStep) {
  EnterRun({Tile::Create(ExploreTileType::Road)});
  Tap("BtnFormation");
  ExpectSwitch("CelExplore");
  Tap("BtnSelectCancel", 4);
  game.Run(1);
  // The arrow being back shows that the taps have closed the formation; y still at 0 shows that
  // none of them went on to the arrow.
  EXPECT_TRUE(game.Find("BtnAhead"));
  EXPECT_EQ(Explore().GetPlayerPos().y, 0);
}

TEST_F(QuickTapsJourney, ADefeatDoesNotEndTheRunUnread) {
  EnterRun({Tile::CreateEnemyTile(ExploreTileType::Enemy, {{"Mouse", 1, 0}})});
  Tap("BtnAhead");
  game.Arrive("Battle");
  game.Run(1);
  const Vec2 whereBackWillBe{-244, -259};
  Tap(whereBackWillBe);
  ASSERT_TRUE(BattleScene::Current()->ForceBattleEnd(false));
  TapUntil(whereBackWillBe, [&] { return game.Find("PnlLose"); });
  Tap(whereBackWillBe, 3);
  ASSERT_TRUE(game.Find("PnlLose"));
  EXPECT_TRUE(Screen::Bounds(*game.Find("BtnBack")).Contains(whereBackWillBe));
}

TEST_F(QuickTapsJourney, WhoTapsTheRevealsAwaySeesTheSummary) {
  GoToTown();
  const TestTime time;  // for the free summon
  game.Visit("Tavern", "OpenSummonHuman");
  game.Run(0.5);
  Tap("BtnSummonOne");
  const Vec2 whereBackWillBe{0, -860};
  // The taps lead on through the reveals up to the summary, and the three after that must not
  // close it.
  TapUntil(whereBackWillBe, [&] { return game.Find("SummaryGroup"); });
  Tap(whereBackWillBe, 3);
  ASSERT_TRUE(game.Find("SummaryGroup"));
  EXPECT_TRUE(Screen::Bounds(*game.Find("SummaryGroup/BtnBack")).Contains(whereBackWillBe));
}

TEST_F(QuickTapsJourney, WhoLooksAtAGraveDoesNotPayForARevival) {
  GoToTown();
  Player().AddServant("Bard", 1)->SetDead(true);
  SaveManager::MarkDirty();
  game.Visit("Church", "OpenTomb");
  game.Run(1.3);
  // The first tap opens the grave through its cell, and the revive button then comes up under the
  // finger: 80 to the left and 200 below the cell's centre lies on both.
  const Vec2 whereReviveWillBe = Screen::Bounds(*game.Find("CelTomb")).Center() - Vec2{80, 200};
  Tap(whereReviveWillBe, 3);
  ASSERT_TRUE(game.Find("BtnRevive"));
  EXPECT_TRUE(Screen::Bounds(*game.Find("BtnRevive")).Contains(whereReviveWillBe));
  EXPECT_EQ(Player().gold, 1000);
}

TEST(QuickTapsPrologue, BreaksTheCrystalButDoesNotChoose) {
  const TemporaryData data;
  TestGame game(TestGame::Start::Launched, TestGame::Tutorial::Pending);
  ASSERT_TRUE(game.WaitFor([&] { return game.Find("PnlPrologue") && !game.Find("ImgLoading"); }));
  const auto* panel = UIManager::FetchPanel<PnlPrologue>();
  const auto tap = [&] { game.Tap({300, 0}), game.Run(0.2); };
  for (int taps = 0; taps < 100 && panel->GetState() != PnlPrologue::State::Choosing; ++taps) tap();
  // These three taps fill about 0.6 seconds in which the choice must not be made; 0.3 seconds
  // later the same tap at the same place makes it.
  for (int taps = 0; taps < 3; ++taps) tap();
  EXPECT_EQ(panel->GetState(), PnlPrologue::State::Choosing);
  game.Run(0.3);
  tap();
  EXPECT_EQ(panel->GetState(), PnlPrologue::State::Ending);
}

TEST_F(QuickTapsJourney, WhoKnowsTheWayLosesNoTap) {
  GoToTown();
  game.Visit("Shop", "OpenShop");
  game.Run(0.5);
  const int potions = Player().GetWarehouseCount("HpPotionS");
  // Looked up anew for each use, as a purchase may rebuild the list.
  const auto plus = [&] { return game.Find("List/Content")->Child(0)->FindDescendant("BtnPlus"); };
  Tap(plus(), 5);
  // The first purchase takes the 5 potions tapped together before, the next two take one each: 5 +
  // 1 + 1 = 7. The plus of the last round stays in the cart.
  for (int carts = 0; carts < 3; ++carts) Tap("PnlShop/Window/BtnConfirm"), Tap(plus());
  EXPECT_EQ(Player().GetWarehouseCount("HpPotionS"), potions + 7);
  Tap("PnlShop/Window/BtnClose");

  Tap("BtnCharacter");
  game.Run(0.7);
  Tap("SoulGemRoot/Slot0/BtnSlot");
  game.Run(0.5);
  ASSERT_TRUE(game.Find("PnlSoulGem"));
  // The first tap closes the soul gem's panel, the second the character's below it, and the third
  // finds the town and must open nothing.
  Tap("PnlSoulGem/BtnClose", 3);
  EXPECT_FALSE(game.Find("PnlSoulGem") || game.Find("PnlCharacter"));
  EXPECT_FALSE(game.Find("PnlSetting")) << "its button lay below the last tap";
}

TEST_F(QuickTapsJourney, WhoEmptiesAStackDoesNotBeginTheNext) {
  GoToTown();
  Player().warehouse.Clear();
  for (const char* item : {"Torch", "SpPotion"}) Player().AddToWarehouse(item, 3);
  SaveManager::MarkDirty();
  game.Visit("Warehouse", "OpenWarehouse");
  game.Run(0.5);
  Tap("BtnTransfer"), game.Run(0.5);
  const Vec2 first = Screen::Bounds(*game.Find("WarehouseContainer")->Child(0)).Center();
  // Three taps use up the torches, and the potions then move up into the first place; the fourth
  // tap comes 0.08 seconds later and must not take one.
  for (int taps = 0; taps < 4; ++taps) game.Tap(first), game.Run(0.08);
  EXPECT_EQ(Player().GetBackpackCount("Torch"), 3);
  EXPECT_EQ(Player().GetBackpackCount("SpPotion"), 0);
}

TEST_F(QuickTapsJourney, WhoTapsOnAtOnePlaceIsSoonOnTheWay) {
  GoToTown();
  // Both buttons lie at this place, and at four taps a second the limit leaves room for about four
  // taps until the loading begins.
  EXPECT_LT(TapBriskly({0, -1180}, UIManager::IsLoading), 1) << "探索, then 出发";
}

TEST_F(QuickTapsJourney, WhoTapsAVictoryAwayWalksOn) {
  EnterRun({Tile::CreateEnemyTile(ExploreTileType::Enemy, {{"Mouse", 1, 0}}), Tile::Create(ExploreTileType::Road)});
  const Rect ahead = Screen::Bounds(*game.Find("BtnAhead"));
  Tap("BtnAhead");
  game.Arrive("Battle");
  game.Run(1);
  ASSERT_TRUE(BattleScene::Current()->ForceBattleEnd(true));
  ASSERT_TRUE(game.WaitFor([&] { return game.Find("PnlWin/Sheet/BtnConfirm"); }));
  game.Run(2);
  const Vec2 onBoth = WhereBothLie(Screen::Bounds(*game.Find("PnlWin/Sheet/BtnConfirm")), ahead);
  TapBriskly(onBoth, [&] { return game.Find("BtnAhead"); });
  EXPECT_LT(TapBriskly(onBoth, [] { return Explore().GetPlayerPos().y == 2; }), 1);
}

TEST_F(QuickTapsJourney, WhoTapsAFilterAwayGetsAtWhatLiesBehindIt) {
  GoToTown();
  Tap("PnlTown/BtnCharacter");
  game.Run(0.7);
  Tap("PnlCharacter/BtnFilter");
  game.Run(0.7);
  // Noted while the filter is open: the first tap there closes the filter, and a later one has to
  // reach the button.
  const Vec2 codex = Screen::Bounds(*game.Find("PnlCharacter/BtnCodex")).Center();
  EXPECT_LT(TapBriskly(codex, [&] { return game.Find("PnlCodex"); }), 1);
}

TEST_F(QuickTapsJourney, WhoTapsARewardAwayWalksOn) {
  EnterRun({Tile::Create(ExploreTileType::Reward), Tile::Create(ExploreTileType::Road)});
  const Vec2 ahead = Screen::Bounds(*game.Find("BtnAhead")).Center();
  Tap(ahead - Vec2{80, 0});
  TapUntil(ahead, [&] { return game.Find("PnlItemGain"); });
  TapBriskly(ahead, [&] { return game.Find("BtnAhead") && !game.Find("PnlItemGain"); });
  EXPECT_LT(TapBriskly(ahead, [] { return Explore().GetPlayerPos().y == 2; }), 1);
}

TEST_F(QuickTapsJourney, TheArrowLeadsOnForAsLongAsItIsTapped) {
  EnterRun(std::vector(4, Tile::Create(ExploreTileType::Road)));
  const Vec2 ahead = Screen::Bounds(*game.Find("BtnAhead")).Center();
  const double start = Time::Now();
  // Four roads make four steps, so each may take a little less than a second; the boss at y = 5 is
  // not entered.
  TapUntil(ahead, [] { return Explore().GetPlayerPos().y == 4; });
  EXPECT_LT(Time::Now() - start, 4);
}

}  // namespace
}  // namespace sixfold
