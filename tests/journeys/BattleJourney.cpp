#include <gtest/gtest.h>

#include "battle/BattleScene.h"
#include "battle/BattleSettings.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/Servant.h"
#include "shell/UIManager.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

// The party stands before the second row of level "1": a Slime to the left, a Mouse to the right.
class BattleJourney : public testing::Test {
 protected:
  BattleJourney() {
    EXPECT_TRUE(game.WaitForScene("Title"));
    PlayerData& player = DataManager::GetPlayerData();
    std::vector<std::string> team;
    for (const char* id : {"InternMage", "FemaleGuardian", "HeavyKnight", "Wolf"})
      team.push_back(player.AddServant(id, 5)->UID());
    Explore().InitTeam(team);
    Explore().LoadLevel("1");
  }
  ~BattleJourney() {
    BattleSettings::SetAutoBattle(false);
    SaveManager::DeleteSave(false);
  }
  static ExploreData& Explore() { return DataManager::GetExploreData(); }
  static void Walk(std::initializer_list<int> steps) {
    ExploreStepResult result;
    for (const int step : steps) EXPECT_TRUE(Explore().TryStep(step, result));
  }
  TestGame game;
};

TEST_F(BattleJourney, Fight) {
  Walk({0, 1});
  GameManager::SwitchScene("Battle");
  ASSERT_TRUE(game.WaitForScene("Battle"));
  for (int i = 0; i < 12; ++i) {
    game.Run(0.5);
    game.Picture("Battle" + std::to_string(i));
  }
}

}  // namespace
}  // namespace sixfold
