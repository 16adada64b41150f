// The road of the game, by real presses: from the title into the town, through levels card by card, battles and bosses,
// and back. At any step the program may end; it goes on where the player was.
#include <gtest/gtest.h>

#include "battle/BattleScene.h"
#include "battle_ui/PnlWin.h"
#include "data/CharacterData.h"
#include "data/CurrentPlayer.h"
#include "data/DataManager.h"
#include "data/Servant.h"
#include "data/SoulGem.h"
#include "engine/platform/TemporaryData.h"
#include "engine/ui/Controls.h"
#include "explore/ExploreData.h"
#include "explore/screens/CelItem.h"
#include "explore/screens/CelLevel.h"
#include "explore/screens/PnlBag.h"
#include "explore/screens/PnlExplore.h"
#include "explore/screens/PnlLevelSelect.h"
#include "shell/UIManager.h"
#include "support/Newcomer.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

// SetOut starts a level from the town, Step presses one direction button, and Fight touches
// whatever the battle offers. The Restart methods note values, kill the game, start a new one and
// compare. Play ties these together for a whole level, with the cuts added when restless is set.
class RoadJourney : public testing::Test {
 protected:
  RoadJourney() { Start(); }

  void Start() {
    game = std::make_unique<TestGame>();
    game->StartFromTitle();
  }
  // The program dies without a chance to save, and is started again.
  void Restart(const std::string& scene) {
    game->Frame();
    KillGame(game);
    // Start puts a new TestGame in place of the old one, so nodes, panels and references taken
    // before must not be used after this.
    Start();
    // The new game must reach the scene without a button being pressed. A failed ASSERT leaves
    // this function alone; callers run on unless they ask for failures, as Play does.
    ASSERT_TRUE(game->Arrive(scene));
  }
  std::string Scene() { return game->GetEngine().GetWorld().ActiveScene(); }
  static ExploreData& Explore() { return DataManager::GetExploreData(); }

  void SetOut(const std::string& levelId, bool idle = false) {
    ASSERT_TRUE(game->Arrive("Town"));
    game->Press("BtnExplore");
    game->Run(0.8);
    // A cell is recognised by its first text, which must equal the level id. If none matches,
    // nothing is pressed here, and the check of CurrentLevelId at the end reports it.
    for (CelLevel* cell : UIManager::FetchPanel<PnlLevelSelect>()->GetNode().GetAllBelow<CelLevel>())
      if (cell->GetNode().GetBelow<Text>()->GetText() == levelId) game->Press(&cell->GetNode());
    game->Run(0.5);
    game->Picture("RoadSetOut" + levelId);
    if (idle) game->Press("IdleToggleRoot");
    game->Press("BtnGo");
    ASSERT_TRUE(game->Arrive("Explore"));
    EXPECT_EQ(Explore().CurrentLevelId(), levelId);
  }
  // One step ahead, and all that follows of it. The scene may be another one then.
  void Step() {
    const char* button = "BtnAhead";
    const GridPos at = Explore().GetPlayerPos();
    // Looks at the next row, x columns to the side. A place without a tile counts as blocked, just
    // like an empty one or an obstacle.
    const auto walkable = [&](int x) {
      const ExploreTileData* tile = Explore().GetTileData(at.x + x, at.y + 1);
      return tile && tile->type != ExploreTileType::Empty && tile->type != ExploreTileType::Obstacle;
    };
    // Straight ahead is preferred. From (2, 5) with (2, 6) blocked, an open (1, 6) gives BtnLeft,
    // and otherwise BtnRight is taken without a look at (3, 6).
    if (!walkable(0)) button = walkable(-1) ? "BtnLeft" : "BtnRight";
    ASSERT_TRUE(game->Press(button));
    game->WaitFor([&] {
      // Fetched again on every pass, since the step may lead into another scene. A missing panel
      // ends the wait; otherwise the walk must be over and the reward overlay gone, with item
      // popups tapped away meanwhile.
      const auto* panel = UIManager::FetchPanel<PnlExplore>();
      if (game->Find("PnlItemGain")) game->Tap({0, -900});
      return !panel || (!panel->IsStepping() && !game->Find("RewardOverlay"));
    });
  }
  void Fight() {
    ASSERT_TRUE(game->Arrive("Battle"));
    EXPECT_TRUE(game->WaitFor([&] { return FightOn(); }, 300)) << "a fight without end";
  }
  // Touches what there is to touch. True once the battle is left.
  bool FightOn() {
    // Both are asked, so the fight also counts as left when the scene has changed already.
    if (!BattleScene::Current() || Scene() != "Battle") return true;
    if (restless && UIManager::FetchPanel<PnlWin>()) return RestartAfterVictory(), true;
    // Once a unit has been captured the lure is left alone, and the fight goes on with the
    // ordinary choices.
    const bool wantsOne = catching && !Explore().HasCapturedUnits();
    if (Node* lure = wantsOne ? game->Find("BtnCatch") : nullptr) return game->Press(lure), false;
    if (Node* confirm = game->Find("BtnConfirm")) {
      // A confirm button that can't be pressed yet still ends this pass, so nothing else is
      // touched until it is ready.
      if (confirm->Get<Button>()->Interactable()) game->Press(confirm);
      return false;
    }
    // At most one node is pressed per pass, as a press can change what is on the screen. Indicator
    // goes before CelInstruction when both are there.
    for (const char* choice : {"Indicator", "CelInstruction"})
      if (Node* node = game->Find(choice)) return game->Press(node), false;
    return false;
  }
  void RestartOnTheMap() {
    // Everything is copied before the restart, because the comparison needs the old values next to
    // the loaded ones.
    const GridPos at = Explore().GetPlayerPos();
    const std::vector<int> party = PartyHp();
    const int gold = Player().Gold(), potions = Player().GetBackpackCount("HpPotionS");
    Restart("Explore");
    EXPECT_EQ(Explore().GetPlayerPos(), at);
    EXPECT_EQ(PartyHp(), party);
    EXPECT_EQ(Player().Gold(), gold);
    EXPECT_EQ(Player().GetBackpackCount("HpPotionS"), potions);
  }
  // It begins anew, against the same enemies.
  void RestartInBattle() {
    ASSERT_TRUE(game->Arrive("Battle"));
    // Noted before the 3 s of fighting, so that harm done in that time must not be found after the
    // restart.
    const std::vector<int> party = PartyHp();
    const size_t enemies = Explore().GetPendingEnemies()->size();
    game->Run(3);
    Restart("Battle");
    EXPECT_EQ(PartyHp(), party);
    ASSERT_TRUE(Explore().GetPendingEnemies());
    EXPECT_EQ(Explore().GetPendingEnemies()->size(), enemies);
  }
  // What it gave is kept; a boss's victory leads home.
  void RestartAfterVictory() {
    // Read before the restart, since it decides which scene to expect. It works for levels not
    // cleared earlier: on a replay the first small victory would already expect the town.
    const bool isCleared = Player().IsLevelCleared(Explore().CurrentLevelId());
    const int gold = Player().Gold();
    Restart(isCleared ? "Town" : "Explore");
    EXPECT_EQ(Player().Gold(), gold);
  }
  static std::vector<int> PartyHp() {
    std::vector<int> all;
    // Values follow the order of the members, so comparing two lists also notices members that
    // changed places.
    for (const ExploreData::Member& member : Explore().GetMembers()) all.push_back(member->battleAttributes.Hp());
    return all;
  }
  void Play(const std::string& levelId) {
    SetOut(levelId);
    // Running out of the 60 steps is not reported here, so a test has to check for itself that the
    // level was cleared.
    for (int steps = 0; steps < 60 && !HasFatalFailure(); ++steps) {
      Step();
      // While the explore panel is there, the step met no fight and the next one can follow.
      if (UIManager::FetchPanel<PnlExplore>()) {
        if (restless) RestartOnTheMap();
        continue;
      }
      // Comes before Fight, which then plays the renewed battle to its end; the third kind of cut
      // happens on the victory panel, inside FightOn.
      if (restless) RestartInBattle();
      Fight();
      // The result of the wait is dropped on purpose: the scene decides. Town means the level is
      // over, and otherwise the map must come back for the next step.
      if (game->WaitFor([&] { return Scene() != "Battle"; }); Scene() == "Town") return;
      if (!game->Arrive("Explore")) return;
    }
  }

  // Stands above game, so it is built earlier and destroyed later and outlasts every TestGame
  // started during a test.
  TemporaryData data;
  bool catching = false;  // one enemy of each fight, which always works the first time
  bool restless = false;  // the program ends again and again
  std::unique_ptr<TestGame> game;
};

TEST_F(RoadJourney, TheFirstLevels) {
  Play("0");
  ASSERT_TRUE(game->Arrive("Town"));
  EXPECT_EQ(Player().HighestClearedLevel(), 0);
  EXPECT_TRUE(Player().IsLevelCleared("0"));
  EXPECT_FALSE(Explore().HasMap());
  Play("1");
  Play("2");
  ASSERT_TRUE(game->Arrive("Town"));
  EXPECT_EQ(Player().HighestClearedLevel(), 2);
}

// Two tickets are two rounds; without a third the run is summed up.
TEST_F(RoadJourney, AnIdleRunWalksALevelByItself) {
  Play("0");
  Play("1");
  Player().RecordLevelStars("1", 7);
  Player().idleTicket = 2;
  SetOut("1", true);
  game->Run(5);
  game->Picture("RoadIdle");
  // After 5 s the run may be on the map or in a fight, so the scene to return to is read at this
  // moment.
  Restart(Scene());
  EXPECT_TRUE(Explore().IsIdleActive());
  // This dialog comes up when the tickets are used up; BtnNo turns it down and leads to the
  // summary.
  ASSERT_TRUE(game->WaitFor([&] { return game->Find("RecCommon"); }, 300)) << "in " << Scene();
  EXPECT_EQ(Player().IdleTicket(), 0);
  game->Press("BtnNo");
  // The button may be there before it can be pressed, so both are waited for.
  ASSERT_TRUE(game->WaitFor([&] {
    Node* confirm = game->Find("BtnConfirm");
    return confirm && confirm->Get<Button>()->Interactable();
  }));
  EXPECT_TRUE(game->Find("PnlResultIdle"));
  EXPECT_EQ(Explore().GetIdleRoundResults().size(), 2u);
  game->Picture("RoadIdleSummary");
  game->Press("BtnConfirm");
  ASSERT_TRUE(game->Arrive("Town"));
  EXPECT_FALSE(Explore().IsIdleActive());
}

// From level 13 on, the boss always leaves a gem.
TEST_F(RoadJourney, AnIdleRunKeepsAndReportsTheGemsOfEachRound) {
  ASSERT_TRUE(game->Arrive("Town"));
  // Marks levels 0 to 12, the thirteen before the one played here.
  for (int level = 0; level < 13; ++level) Player().MarkLevelCleared(ToText(level));
  // Returns the UID of the new servant, because InitTeam is given owned servants and not character
  // ids.
  const auto champion = [](const char* characterId) {
    const auto servant = Player().AddServant(characterId, 100);
    servant->SetRank(6);
    return servant->UID();
  };
  Explore().InitTeam({champion("HeavyKnight"), champion("ElfArcher")});
  Play("13");
  Player().RecordLevelStars("13", 7);
  Player().idleTicket = 2;
  // Gems from the first, hand-played run belong to no idle round and would make the two lists
  // below differ.
  Player().soulGems.clear();
  SetOut("13", true);
  // Waits for the gap between the rounds, with one result in and the map showing, so that the
  // restart has to bring the first round's gems back.
  ASSERT_TRUE(game->WaitFor([&] { return Explore().GetIdleRoundResults().size() == 1 && Scene() == "Explore"; }, 300));
  Restart("Explore");
  ASSERT_TRUE(game->WaitFor([&] { return game->Find("RecCommon"); }, 300)) << "in " << Scene();
  game->Press("BtnNo");
  game->Run(4);

  std::vector<std::string> owned, reported;
  for (const auto& gem : Player().soulGems) owned.push_back(gem->UID);
  ASSERT_EQ(Explore().GetIdleRoundResults().size(), 2u);
  for (const LevelSettleResult& round : Explore().GetIdleRoundResults()) {
    EXPECT_FALSE(round.RewardSoulGemUids.empty());
    std::ranges::copy(round.RewardSoulGemUids, std::back_inserter(reported));
  }
  // Compares order as well as content: a gem that is missing, reported twice or listed in the
  // wrong round order fails.
  EXPECT_EQ(reported, owned);
  game->Picture("RoadIdleGems");
}

TEST_F(RoadJourney, ASweepSurvivesARestart) {
  ASSERT_TRUE(game->Arrive("Town"));
  for (const char* level : {"0", "1"}) Player().MarkLevelCleared(level);
  for (const char* level : {"0", "1", "2"}) Player().RecordLevelStars(level, 7);
  Player().sweepTicket = 2;
  game->Press("BtnExplore");
  game->Run(0.8);
  game->Press("SweepToggleRoot");
  for (int sweeps = 0; sweeps < 2; ++sweeps) {  // the first is also saved along with the level's red dot
    game->Press("BtnGo");
    game->Run(5);
    game->Press("BtnConfirm");
  }
  const int gold = Player().Gold();
  Restart("Town");
  // One ticket per sweep, from 2 down to 0. The spent tickets must be remembered along with the
  // gold, or a restart would give free sweeps.
  EXPECT_EQ(Player().SweepTicket(), 0);
  EXPECT_EQ(Player().Gold(), gold);
}

TEST_F(RoadJourney, ByNightWithATorchToCatchAMonster) {
  for (const char* level : {"0", "1", "2"}) Player().MarkLevelCleared(level);
  ASSERT_TRUE(game->Arrive("Town"));
  game->Press("BtnExplore");
  game->Run(0.8);
  game->Press("BtnNightToggle");
  game->Run(0.3);
  game->Press("BtnGo");
  ASSERT_TRUE(game->Arrive("Explore"));
  // No level was picked by hand, so the message names the one that was preselected.
  ASSERT_TRUE(Explore().IsVisionLimited()) << Explore().CurrentLevelId();
  game->Picture("RoadNight");

  Player().TryAddToBackpack("Torch", 1);
  game->Press("BtnBag");
  for (CelItem* item : UIManager::FetchPanel<PnlBag>()->GetNode().GetAllBelow<CelItem>())
    if (item->ItemId() == "Torch") game->Press(&item->GetNode());
  game->Press("BtnUse");
  game->Press("BtnClose");
  EXPECT_FALSE(Explore().IsVisionLimited());
  game->Picture("RoadTorch");

  catching = true;
  const size_t before = Explore().GetMembers().size();
  // Ends as soon as the party has grown. HasFailure also counts failed EXPECTs, so a fight without
  // end stops the loop too.
  for (int steps = 0; steps < 9 && Explore().GetMembers().size() == before && !HasFailure(); ++steps) {
    Step();
    if (!UIManager::FetchPanel<PnlExplore>()) Fight(), game->Arrive("Explore");
  }
  ASSERT_GT(Explore().GetMembers().size(), before);
  // The newcomer stands in slot 2. Its uid is copied as text, to be compared after the restart.
  const std::string caught = Explore().GetSlots()[2]->uid;
  game->Run(0.3);
  game->Picture("RoadCaught");

  game->Press("BtnFormation");
  const auto cell = [&](int slot) { return game->Find("CellContainer")->Child(slot); };
  // Pressing slot 2 and then slot 3 moves the caught monster over, and slot 3 is where it must be
  // found after quitting and restarting.
  game->Press(cell(2));
  game->Press(cell(3));
  game->Press("BtnSelectCancel");
  game->Press("BtnQuit");
  game->Press("BtnYes");
  ASSERT_TRUE(game->Arrive("Town"));
  Restart("Town");
  ASSERT_TRUE(Explore().GetSlots()[3]);
  EXPECT_EQ(Explore().GetSlots()[3]->uid, caught);
}

TEST_F(RoadJourney, GoesOnWhereItWasCutOff) {
  restless = true;
  Play("0");
  EXPECT_TRUE(Player().IsLevelCleared("0"));
  EXPECT_FALSE(Explore().HasMap());
}

TEST_F(RoadJourney, AChestThatWasCutOffIsOpenedOnce) {
  SetOut("0");
  const GridPos start = Explore().GetPlayerPos();
  const int potions = Player().GetBackpackCount("HpPotionS");
  game->Press("BtnAhead");
  ASSERT_TRUE(game->WaitFor([&] { return game->Find("PnlItemGain"); }));
  // The cut falls while the popup is still open, before anything has been tapped away.
  Restart("Explore");  // what was shown as gained is there, and the party stands on the empty chest
  EXPECT_NE(Explore().GetPlayerPos(), start);
  EXPECT_EQ(Player().GetBackpackCount("HpPotionS"), potions + 1);
  ASSERT_TRUE(game->WaitFor([&] { return game->Find("BtnAhead"); }));
  // Gives a second opening time to show itself: with 3 potions at the start the count must stay at
  // 4 and not reach 5.
  game->Run(2);
  EXPECT_EQ(Player().GetBackpackCount("HpPotionS"), potions + 1);
}

}  // namespace
}  // namespace sixfold
