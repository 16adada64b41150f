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
  BattleJourney() { EXPECT_TRUE(game.WaitForScene("Title")); }
  static ExploreData& Explore() { return DataManager::GetExploreData(); }

  void Gather(int level) {
    std::vector<std::string> team;
    for (const char* id : {"InternMage", "FemaleGuardian", "HeavyKnight", "Wolf"})
      team.push_back(Player().AddServant(id, level)->UID());
    Explore().InitTeam(team);
    Explore().LoadLevel("1");
  }
  // As wild as the test wants them, on the way ahead.
  void Meet(std::vector<EnemySpawn> enemies, ExploreTileType tile = ExploreTileType::Enemy) {
    const GridPos at = Explore().GetPlayerPos();
    Explore().mapData->SetTile(at.x, at.y + 1, ExploreTileData::CreateEnemyTile(tile, enemies));
    ExploreStepResult step;
    ASSERT_TRUE(Explore().TryStep(0, step));
    GameManager::SwitchScene("Battle");
    ASSERT_TRUE(game.WaitForScene("Battle"));
  }
  TestGame game;
};

TEST_F(BattleJourney, AWildEnemyFallsToTheTouch) {
  const struct {
    const char* clearedLevel;
    bool getsExperience;
  } players[] = {{"5", true}, {"", false}};
  for (const auto& player : players) {
    SCOPED_TRACE(player.clearedLevel);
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
    const auto fight = [&] {
      if (game.Find("Indicator"))
        game.Press("Indicator");
      else if (game.Find("CelInstruction"))
        game.Press("CelInstruction");
      return isOver;
    };
    ASSERT_TRUE(game.WaitFor(fight, 120));
    game.Frame();

    ASSERT_TRUE(SaveManager::Load());
    EXPECT_EQ(SaveManager::LoadedSceneId(), "Explore");
    EXPECT_GT(Player().Gold(), 0);
    for (const auto& member : Explore().GetMembers())
      EXPECT_EQ(member->Level() > 1 || member->Exp() > 0, player.getsExperience) << member->Name();

    const auto leave = [&] {
      Node* confirm = game.Find("BtnConfirm");
      if (confirm && confirm->Get<Button>()->Interactable()) game.Press(confirm);
      return World::Get().ActiveScene() == "Explore";
    };
    ASSERT_TRUE(game.WaitFor(leave, 30));
    ASSERT_TRUE(game.WaitForScene("Explore"));
  }
}

TEST_F(BattleJourney, ADefeatAndARetreatAreSavedAtOnce) {
  for (const bool retreats : {false, true}) {
    Gather(1);
    Meet({{"Mouse", 1, 0}});
    game.Run(2);
    retreats ? BattleScene::Current()->Retreat() : BattleScene::Current()->Surrender();
    game.Frame();
    ASSERT_TRUE(SaveManager::Load());
    EXPECT_EQ(SaveManager::LoadedSceneId(), "Explore") << retreats;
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
  const Rect boss = enemies[0]->GetSpriteRenderer()->Bounds();
  EXPECT_NEAR(boss.Center().x, 0, 0.1f);
  for (const size_t minion : {1u, 2u})
    EXPECT_GT(boss.height, 1.3f * enemies[minion]->GetSpriteRenderer()->Bounds().height);
  EXPECT_TRUE(game.Find("BossMark"));

  UIManager::FetchPanel<PnlBattle>()->ShowInstructions(std::vector<std::string>(5, "Fireball"));
  game.Frame();
  for (const Node* card : game.Find("InstructionController")->Children())
    if (card->Active()) EXPECT_LE(std::abs(card->LocalPosition().x) + card->Size().x / 2, 630);
}

TEST_F(BattleJourney, TheNewsOfACatchDoesNotCoverTheResultsButton) {
  Player().MarkLevelCleared("5");
  Gather(5);
  Meet({{"Mouse", 1, 0}});
  const auto isCaught = [&] {
    if (game.Find("BtnCatch")) game.Press("BtnCatch");
    return game.Find("PnlWin") != nullptr;
  };
  ASSERT_TRUE(game.WaitFor(isCaught, 120));
  game.Run(0.3);
  ASSERT_EQ(game.TextOf("TxtTellMe"), "捕获成功！");
  game.Picture("Caught");
  EXPECT_GT(Screen::Bounds(*game.Find("Toast")).y, Screen::Bounds(*game.Find("BtnConfirm")).Top());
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
  const int64_t before = Allocations();
  game.Run(1);
  EXPECT_EQ(Allocations(), before) << "while nobody acts";

  ASSERT_TRUE(game.Press("BtnAuto"));
  for (int i = 0; i < 8; ++i) {
    game.Run(0.7);
    game.Picture("Battle" + std::to_string(i));
  }
  BattleScene::Current()->Retreat();
  EXPECT_TRUE(game.WaitForScene("Explore"));
}

}  // namespace
}  // namespace sixfold
