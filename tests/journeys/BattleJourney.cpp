/*
 * Plays whole battles in the running game and checks what the screen shows, what the save holds
 * and which scene follows. Gather builds a team and loads a level, and Meet then plants enemies on
 * that level's map, steps onto them and opens the battle, so Gather has to come before the first
 * Meet. After that a test presses buttons through the shared TestGame or calls the current
 * BattleScene directly. Player data, explore data and the battle settings are reached through
 * static calls, so what one pass of a loop sets is still there for the next unless the test resets
 * it.
 */
#include <gtest/gtest.h>

#include "battle/BattleEvents.h"
#include "battle/BattleScene.h"
#include "battle/BattleSettings.h"
#include "battle/SpUtil.h"
#include "battle_ui/PnlBattle.h"
#include "data/CurrentPlayer.h"
#include "data/DataManager.h"
#include "data/SaveManager.h"
#include "data/Servant.h"
#include "engine/core/Log.h"
#include "engine/ui/Controls.h"
#include "engine/ui/SpriteRenderer.h"
#include "shell/UIManager.h"
#include "support/Allocations.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

class BattleJourney : public testing::Test {
 protected:
  // EXPECT, since the ASSERT macros return from their function and do not compile in a
  // constructor.
  BattleJourney() { EXPECT_TRUE(game.WaitForScene("Title")); }
  static ExploreData& Explore() { return DataManager::GetExploreData(); }

  // The team is made of UIDs, not character ids, so each call adds new servants and fields exactly
  // those, at the level asked for.
  void Gather(int level, std::vector<const char*> ids = {"InternMage", "FemaleGuardian", "HeavyKnight", "Wolf"}) {
    std::vector<std::string> team;
    for (const char* id : ids) team.push_back(Player().AddServant(id, level)->UID());
    Explore().InitTeam(team);
    Explore().LoadLevel("1");
  }
  // As wild as the test wants them, on the way ahead.
  void Meet(std::vector<EnemySpawn> enemies, ExploreTileType tile = ExploreTileType::Enemy) {
    // The enemies go to y + 1 from where the player stands now, and the step with argument 0 must
    // lead there. Reading the position afresh lets a test meet several groups in a row on one map.
    // A failed ASSERT in here leaves only Meet, and the calling test runs on.
    const GridPos at = Explore().GetPlayerPos();
    Explore().GetMap().SetTile(at.x, at.y + 1, ExploreTileData::CreateEnemyTile(tile, enemies));
    ExploreStepResult step;
    ASSERT_TRUE(Explore().TryStep(0, step));
    GameManager::SwitchScene("Battle");
    ASSERT_TRUE(game.WaitForScene("Battle"));
  }
  TestGame game;
};

// The same fight is set up twice with automatic battle switched on. Only the boss may switch it
// off, and only then does the note appear.
TEST_F(BattleJourney, ABossTellsThatAutomaticBattleHasEnded) {
  Player().MarkLevelCleared("5");
  for (const ExploreTileType tile : {ExploreTileType::Enemy, ExploreTileType::Boss}) {
    const bool isBoss = tile == ExploreTileType::Boss;
    SCOPED_TRACE(isBoss);
    Gather(5);
    BattleSettings::SetAutoBattle(true);
    Meet({{"Bear", 5, 0}}, tile);
    // For the ordinary enemy the wait has to run out after its three seconds: the false it returns
    // equals isBoss.
    EXPECT_EQ(game.WaitFor([&] { return game.Find("AutoEndedNote"); }, 3), isBoss);
    EXPECT_EQ(BattleSettings::IsAutoBattle(), !isBoss);
    game.Run(0.5);
    game.Picture(isBoss ? "BattleAutoEnded" : "BattleAuto");
    // Long enough for the note to go away by itself; the ordinary fight never showed one.
    if (isBoss) game.Run(20);
    EXPECT_FALSE(game.Find("AutoEndedNote"));
    game.JumpToTown();
  }
}

TEST_F(BattleJourney, AWildEnemyFallsToTheTouch) {
  const struct {
    const char* clearedLevel;
    bool getsExperience;
  } players[] = {{"5", true}, {"", false}};
  for (const auto& player : players) {
    SCOPED_TRACE(player.clearedLevel);
    // Each player begins with fresh data, so gold and experience from the first fight cannot
    // satisfy the checks of the second. The tutorial and level marks have to follow, as they are
    // written into that data.
    DataManager::InitData();
    TestGame::MarkTutorialDone();
    Player().MarkLevelCleared(player.clearedLevel);
    Gather(1);
    bool isOver = false;
    EventManager::AddListener(BattleEvents::BattleEnd, EventListener([&](const EventParam& win) {
                                isOver = true;
                                EXPECT_TRUE(std::any_cast<bool>(win));
                              }));
    Meet({{"Mouse", 1, 0}});
    // Called again and again by WaitFor until the end event has come. An indicator is pressed
    // before any instruction, so that a skill already chosen gets its target.
    const auto fight = [&] {
      if (game.Find("Indicator"))
        game.Press("Indicator");
      else if (game.Find("CelInstruction"))
        game.Press("CelInstruction");
      return isOver;
    };
    ASSERT_TRUE(game.WaitFor(fight, 120));
    game.Frame();

    // Reads the save back, so the gold and experience below are those that were written when the
    // battle ended, before the results were confirmed.
    ASSERT_TRUE(SaveManager::Load());
    EXPECT_EQ(SaveManager::LoadedSceneId(), "Explore");
    EXPECT_GT(Player().Gold(), 0);
    // Either sign counts as experience: a member who has just reached level 2 with 0 points left
    // has gained some too.
    for (const auto& member : Explore().GetMembers())
      EXPECT_EQ(member->Level() > 1 || member->Exp() > 0, player.getsExperience) << member->Name();

    // The button can be missing or not yet interactable while the results appear, so each call
    // looks it up again and presses only when it would react.
    const auto leave = [&] {
      Node* confirm = game.Find("BtnConfirm");
      if (confirm && confirm->Get<Button>()->Interactable()) game.Press(confirm);
      return World::Get().ActiveScene() == "Explore";
    };
    ASSERT_TRUE(game.WaitFor(leave, 30));
    ASSERT_TRUE(game.WaitForScene("Explore"));
  }
}

// A single frame lies between the end of the fight and the reading of the save, so the saving may
// not wait for the results panel or for the change of scene.
TEST_F(BattleJourney, ADefeatAndARetreatAreSavedAtOnce) {
  for (const bool retreats : {false, true}) {
    Gather(1);
    Meet({{"Mouse", 1, 0}});
    game.Run(2);
    retreats ? BattleScene::Current()->Retreat() : BattleScene::Current()->Surrender();
    game.Frame();
    ASSERT_TRUE(SaveManager::Load());
    EXPECT_EQ(SaveManager::LoadedSceneId(), "Explore") << retreats;
    // With enemies still pending, the loaded game would hold on to a fight that is already
    // decided.
    EXPECT_FALSE(Explore().GetPendingEnemies()) << retreats;
    GameManager::SwitchScene("Explore");
    ASSERT_TRUE(game.WaitForScene("Explore"));
  }
}

TEST_F(BattleJourney, ASmallBossTowersOverLargeMinionsAndFiveSkillsFitTheRow) {
  Gather(20);
  Meet({{"Slime", 1, 0}, {"Bear", 1, 0}, {"Seravine", 1, 0}}, ExploreTileType::Boss);
  ASSERT_TRUE(game.WaitFor([&] { return game.Find("CelInstruction"); }));
  game.Run(1);
  const CharacterList& enemies = BattleScene::Current()->GetEnemies();
  // The enemies stand in the order of the spawn list, so index 0 is the Slime as boss, and 1 and 2
  // are the naturally larger minions.
  const Rect boss = enemies[0]->GetSpriteRenderer()->Bounds();
  EXPECT_NEAR(boss.Center().x, 0, 0.1f);
  for (const size_t minion : {1u, 2u})
    EXPECT_GT(boss.height, 1.3f * enemies[minion]->GetSpriteRenderer()->Bounds().height);
  EXPECT_TRUE(game.Find("BossMark"));

  // Five times the same skill will do, since only the number of cards matters for the layout.
  UIManager::FetchPanel<PnlBattle>()->ShowInstructions(std::vector<std::string>(5, "Fireball"));
  game.Frame();
  // The distance from the middle plus half the card's width gives its outer edge: a card 200 wide
  // centred at 530 ends at 630 and just fits.
  for (const Node* card : game.Find("InstructionController")->Children())
    if (card->Active()) EXPECT_LE(std::abs(card->LocalPosition().x) + card->Size().x / 2, 630);
}

TEST_F(BattleJourney, TheNewsOfACatchSaysWhereItWentAndDoesNotCoverTheResultsButton) {
  Player().MarkLevelCleared("5");
  // Six members fill every slot of the party, so the catch has no place left in it.
  const std::vector<const char*> full = {"InternMage", "FemaleGuardian", "HeavyKnight", "Wolf", "Slime", "Bear"};
  for (const bool isFull : {false, true}) {
    Gather(5, isFull ? full : std::vector<const char*>{"InternMage"});
    Meet({{"Mouse", 1, 0}});
    // The catch is tried whenever its button is offered, and the results panel is the sign that
    // the fight is over.
    const auto isCaught = [&] {
      if (game.Find("BtnCatch")) game.Press("BtnCatch");
      return game.Find("PnlWin") != nullptr;
    };
    ASSERT_TRUE(game.WaitFor(isCaught, 120));
    game.Run(0.3);
    EXPECT_EQ(game.TextOf("TxtTellMe"), isFull ? "捕获成功！队伍已满，新同伴在「角色」里" : "捕获成功！");
    game.Picture(isFull ? "CaughtWithFullParty" : "Caught");
    // Rect's y is its lower edge and Top() its upper one, so the toast must lie wholly above the
    // button.
    EXPECT_GT(Screen::Bounds(*game.Find("Toast")).y, Screen::Bounds(*game.Find("BtnConfirm")).Top());
    const auto leave = [&] {
      if (game.Find("BtnConfirm") && game.Find("BtnConfirm")->Get<Button>()->Interactable()) game.Press("BtnConfirm");
      return World::Get().ActiveScene() == "Explore";
    };
    ASSERT_TRUE(game.WaitFor(leave, 30));
    ASSERT_TRUE(game.Arrive("Explore"));
  }
}

TEST_F(BattleJourney, StatusIconsCoverNoName) {
  Player().MarkLevelCleared("5");
  Gather(20);
  const std::vector<EnemySpawn> enemies = {
      {"RedSnakeQueen", 100, 0}, {"ForestGuardian", 100, 0}, {"Durid", 100, 0}, {"Bear", 100, 0}, {"Hydra", 100, 0}};
  // Each count takes that many enemies from the front of the list. The boss group comes last
  // because a retreat from it leads to the town, while the others return to the map on which the
  // next Meet takes its step.
  const std::pair<int, ExploreTileType> groups[] = {{2, ExploreTileType::Enemy},
                                                    {3, ExploreTileType::Enemy},
                                                    {5, ExploreTileType::Enemy},
                                                    {5, ExploreTileType::Boss}};
  for (const auto& [count, tile] : groups) {
    SCOPED_TRACE(Format("{0} {1}", ToName(tile), count));
    Meet({enemies.begin(), enemies.begin() + count}, tile);
    ASSERT_TRUE(game.WaitFor([&] { return game.Find("BtnQuit"); }));
    // Six statuses on every enemy make the icon rows long; with five enemies that is up to thirty
    // icons.
    for (const Ref<Character>& enemy : BattleScene::Current()->GetEnemies())
      for (const BuffId id : {BuffId::AddAttack, BuffId::AddDefense, BuffId::AddSpeed, BuffId::AddCrit,
                              BuffId::ReduceAttack, BuffId::ReduceSpeed})
        enemy->GetBuffController().AddBuff(id, enemy.Get(), enemy.Get(), 9, "1");
    game.Frame();
    for (const Node* bar : game.Find("EnemyHpBars")->Children()) {
      if (!bar->Active()) continue;
      const Node* info = bar->Find("Info");
      const Vec2 at = Screen::Bounds(*info).Center();
      const Text& name = *info->Get<Text>();
      // Both are halves, measured from the centre of the name. The width is that of the text
      // itself, not of its box, which may be wider than what is drawn.
      const float width = name.PreferredWidth() / 2, height = name.Style().size / 2;
      for (const Node* icon : game.Find("BuffIcons")->Children()) {
        const Rect seen = Screen::Bounds(*icon);
        // With the centre at x 100 and a text 80 wide, an icon is beside the name if it starts
        // beyond 140 or ends before 60. Otherwise it has to lie fully above or below.
        const bool isBeside = seen.x > at.x + width || seen.Right() < at.x - width;
        const bool isClear = isBeside || seen.y > at.y + height || seen.Top() < at.y - height;
        if (icon->Active()) EXPECT_TRUE(isClear) << name.GetText();
      }
    }
    game.Picture(Format("Statuses{0}{1}", ToName(tile), count));
    BattleScene::Current()->Retreat();
    ASSERT_TRUE(game.Arrive(tile == ExploreTileType::Boss ? "Town" : "Explore"));
    EXPECT_FALSE(game.Find("FloatingTexts/TxtFloating")) << "the list of new statuses goes with the battle";
  }
}

TEST_F(BattleJourney, ALongFightInPictures) {
  Player().MarkLevelCleared("5");
  Gather(5);
  Meet({{"Wolf", 5, 0}, {"Slime", 5, 0}, {"Mouse", 5, 0}, {"FemaleGuardian", 5, 0}, {"HeavyKnight", 5, 0}});
  game.Run(0.4);
  game.Picture("BattleEntrance");
  ASSERT_TRUE(game.WaitFor([&] { return game.Find("CelInstruction"); }));
  SpUtil::GainSp(BattleScene::Current()->CurrentAlly(), 100);  // its bar pulses
  game.Run(1.5);
  game.Picture("Battle");
  // Taken while the battle waits for the player's choice: a whole second of drawing and idle
  // animation may not allocate once.
  const int64_t before = Allocations();
  game.Run(1);
  EXPECT_EQ(Allocations(), before) << "while nobody acts";

  ASSERT_TRUE(game.Press("BtnAuto"));
  // Eight pictures, 0.7 seconds apart, follow the automatic fight for 5.6 seconds.
  for (int i = 0; i < 8; ++i) {
    game.Run(0.7);
    game.Picture("Battle" + std::to_string(i));
  }
  BattleScene::Current()->Retreat();
  EXPECT_TRUE(game.WaitForScene("Explore"));
}

}  // namespace
}  // namespace sixfold
