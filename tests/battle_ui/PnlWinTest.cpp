// The way on after a battle: bars, banners and loot of a won one, the choice after a lost one.
#include "battle_ui/PnlWin.h"

#include <gmock/gmock.h>

#include "battle_ui/CelExpBar.h"
#include "battle_ui/PnlLevelUp.h"
#include "battle_ui/PnlLose.h"
#include "data/DataManager.h"
#include "explore/ExploreData.h"
#include "explore/PnlResult.h"
#include "shell/UIManager.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

MemberExpResult Member(const char* name, int gained, std::vector<ExpLevelStep> steps, int startLevel = 3) {
  MemberExpResult result;
  result.Name = name;
  result.GainedExp = gained;
  result.StartLevel = startLevel;
  result.StartExp = steps.empty() ? 0 : steps[0].FromExp;
  result.EndLevel = startLevel;
  for (const ExpLevelStep& step : steps) result.EndLevel += step.LevelUp;
  result.Steps = std::move(steps);
  return result;
}

struct PnlWinTest : testing::Test {
  PnlWinTest() { DataManager::InitData(); }
  PnlWin* Open() { return static_cast<PnlWin*>(UIManager::OpenNow("PnlWin")); }
  std::vector<MemberExpResult> Party() {
    std::vector<MemberExpResult> party = {Member("猫剑士", 120, {{3, 100, 40, 100, true}, {4, 150, 0, 60, false}}),
                                          Member("火焰舞者", 80, {{3, 100, 10, 90, false}}), Member("小妖精", 0, {}),
                                          Member("史莱姆", 30, {})};
    party[3].IsCapped = true;
    return party;
  }
  const std::vector<LootEntry> loot = {LootEntry::Gold(345), LootEntry::Item("HpPotionS", 2),
                                       LootEntry::SoulGemKind(ElementType::Fire)};
  TestGame game{TestGame::Start::Empty};
};

TEST_F(PnlWinTest, PlaysBarsBannersAndLootThenLetsTheMapGoOn) {
  Open()->Play(Party(), {}, false, loot);
  game.Run(0.2);
  game.Picture("WinBars");
  EXPECT_FALSE(game.Find("BtnConfirm")->Get<Button>()->Interactable());
  EXPECT_TRUE(game.WaitFor([] { return UIManager::FetchPanel<PnlLevelUp>(); }, 2));
  game.Run(0.5);
  game.Picture("LevelUp");
  EXPECT_EQ(game.TextOf("TxtNewLevel"), "Lv.4");
  EXPECT_TRUE(game.WaitFor([&] { return game.Find("BtnConfirm")->Get<Button>()->Interactable(); }, 5));
  game.Picture("Win");
  game.Press("BtnConfirm");
  EXPECT_TRUE(game.WaitForScene("Explore"));
  EXPECT_FALSE(UIManager::FetchPanel<PnlWin>());
}

TEST_F(PnlWinTest, LosesWithAWayToTheTown) {
  UIManager::OpenNow("PnlLose");
  game.Run(0.1);
  game.Picture("Lose");
}

}  // namespace
}  // namespace sixfold
