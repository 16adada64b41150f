// What the screens at the end of a level show, and where they lead.
#include "explore/PnlResult.h"

#include <gmock/gmock.h>

#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "explore/ExploreData.h"
#include "explore/PnlResultIdle.h"
#include "shell/UIManager.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

struct PnlResultTest : testing::Test {
  PnlResultTest() { DataManager::InitData(); }
  static PnlResult* Open() { return static_cast<PnlResult*>(UIManager::OpenNow("PnlResult")); }
  static LevelSettleResult Cleared() {
    LevelSettleResult result;
    result.Success = true;
    result.LevelId = "1";
    result.TotalStarMask = 7;
    result.NewlyStarMask = 2;
    result.PlayerResult = {1, 2};
    result.RewardGold = 860;
    result.RewardCrystal = 100;
    result.RewardChaosCrystal = 30;
    result.RewardCoreCount = 2;
    result.RewardItems = {{"HpPotionS", 3}, {"Torch", 1}};
    return result;
  }
  bool CanConfirm() { return game.Find("BtnConfirm")->Get<Button>()->Interactable(); }
  TestGame game{TestGame::Start::Empty};
};

TEST_F(PnlResultTest, LightsNewStarsAndLeadsToTheTown) {
  Open()->Play(Cleared());
  game.Run(0.4);
  game.Picture("ResultEnters");
  EXPECT_TRUE(game.WaitFor([&] { return UIManager::FetchPanel<UIBase>("PnlLevelUp"); }, 2));
  EXPECT_EQ(game.TextOf("TxtStar0"), "★ 击败首领");
  EXPECT_EQ(game.TextOf("TxtStar1"), "☆ 通关无阵亡");
  EXPECT_TRUE(game.WaitFor([&] { return game.TextOf("TxtStar1") == "★ 通关无阵亡"; }, 3));
  game.Run(0.15);
  game.Picture("ResultStar");
  EXPECT_TRUE(game.WaitFor([&] { return CanConfirm(); }, 2));
  game.Picture("Result");
  game.Press("BtnConfirm");
  EXPECT_TRUE(game.WaitForScene("Town"));
  EXPECT_FALSE(UIManager::FetchPanel<PnlResult>());
}

}  // namespace
}  // namespace sixfold
