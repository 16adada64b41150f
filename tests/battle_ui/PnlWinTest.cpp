// The way on after a battle: bars, banners and loot of a won one, the choice after a lost one.
#include "battle_ui/PnlWin.h"

#include <gmock/gmock.h>

#include "battle_ui/CelExpBar.h"
#include "battle_ui/PnlLevelUp.h"
#include "battle_ui/PnlLose.h"
#include "data/DataManager.h"
#include "explore/ExploreData.h"
#include "explore/screens/PnlResult.h"
#include "shell/UIManager.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

using testing::ElementsAre;

// Builds a result whose parts agree. Each step with a level-up adds one to the end level: from 3,
// two steps of which one is a level-up end at 4. Without steps the bar starts at 0 and the level
// stays. The steps are read before they are moved away.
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
  PnlWinTest() {
    Node::Create("GameManager")->Add<GameManager>()->SetEnabled(false);  // it would go on to the title
    DataManager::InitData();
  }
  PnlWin* Open() { return static_cast<PnlWin*>(UIManager::OpenNow("PnlWin")); }
  std::vector<MemberExpResult> Party() {
    // One member for each kind of bar. The first goes from 40 to 100, rises to level 4 and goes on
    // to 60 of 150, which makes the 120 gained. The second gains 80 without a level-up, the third
    // gains nothing.
    std::vector<MemberExpResult> party = {Member("猫剑士", 120, {{3, 100, 40, 100, true}, {4, 150, 0, 60, false}}),
                                          Member("火焰舞者", 80, {{3, 100, 10, 90, false}}), Member("小妖精", 0, {}),
                                          Member("史莱姆", 30, {})};
    // This member has points but no steps, and as a capped one is shown with a full bar.
    party[3].IsCapped = true;
    return party;
  }
  const std::vector<LootEntry> loot = {LootEntry::Gold(345), LootEntry::Item("HpPotionS", 2),
                                       LootEntry::SoulGemKind(ElementType::Fire)};
  bool CanConfirm() { return game.Find("BtnConfirm")->Get<Button>()->Interactable(); }
  std::vector<std::string> Levels() {
    std::vector<std::string> levels;
    for (Node* bar : game.Find("RowContainer")->Children())
      levels.push_back(bar->Find("TxtLevel")->Get<Text>()->GetText());
    return levels;
  }
  // The ends of the four bars: 60 of 150 is 0.4, 90 of 100 is 0.9, then an empty bar and the full
  // one of the capped member. They must be the same whether the bars played out or were cut short.
  void ExpectFilledBars() {
    std::vector<float> fills;
    for (Node* bar : game.Find("RowContainer")->Children())
      fills.push_back(bar->FindDescendant("ImgFill")->Get<Image>()->FillAmount());
    EXPECT_THAT(fills, testing::Pointwise(testing::FloatEq(), {0.4f, 0.9f, 0.0f, 1.0f}));
  }
  TestGame game{TestGame::Start::Empty};
};

TEST_F(PnlWinTest, PlaysBarsBannersAndLootThenLetsTheMapGoOn) {
  Open()->Play(Party(), {}, false, loot);
  game.Run(0.2);
  game.Picture("WinBars");
  // Confirming stays locked while bars and banners are playing.
  EXPECT_FALSE(CanConfirm());
  EXPECT_TRUE(game.WaitFor([] { return UIManager::FetchPanel<PnlLevelUp>(); }, 2));
  game.Run(0.5);
  game.Picture("LevelUp");
  EXPECT_EQ(game.TextOf("TxtNewLevel"), "Lv.4");
  EXPECT_TRUE(game.WaitFor([&] { return CanConfirm(); }, 5));
  ExpectFilledBars();
  game.Picture("Win");
  game.Press("BtnConfirm");
  EXPECT_TRUE(game.WaitForScene("Explore"));
  EXPECT_FALSE(UIManager::FetchPanel<PnlWin>());
}

TEST_F(PnlWinTest, ATapEndsAllBarsAndBanners) {
  Open()->Play(Party(), {}, false, loot);
  game.Run(0.2);
  // A tap after 0.2 s, while the bars are still moving. They must jump to their ends, with the
  // level of the first member already raised.
  game.Tap({0, 1200});
  game.Run(0.1);
  EXPECT_THAT(Levels(), ElementsAre("Lv.4", "Lv.3", "Lv.3", "Lv.3"));
  game.Run(0.1 + 0.08 * 3 + 0.3);
  EXPECT_TRUE(CanConfirm());
  EXPECT_FALSE(UIManager::FetchPanel<PnlLevelUp>());
  ExpectFilledBars();
}

TEST_F(PnlWinTest, ALevelUpThatAsksSomethingIsNotSkipped) {
  const TaskSource<> choice;
  std::vector<MemberExpResult> party = Party();
  // Stands for a level-up that waits for the player. The task completes only with choice, of which
  // the callback holds a copy.
  party[0].LevelUpCallbacks = {[choice] { return choice.GetTask(); }};
  Open()->Play(party, {}, false, {});
  game.Run(0.1);
  game.Tap({0, 1200});
  // The tap has done away with the banner, but even after 5 s confirming is locked, because the
  // answer is still open.
  game.Run(5);
  EXPECT_FALSE(UIManager::FetchPanel<PnlLevelUp>());
  EXPECT_FALSE(CanConfirm());
  choice.Complete();
  EXPECT_TRUE(game.WaitFor([&] { return CanConfirm(); }, 5));
}

TEST_F(PnlWinTest, AnIdleRunGoesOnByItself) {
  // During an idle run the panel goes on to the map without a press on BtnConfirm.
  DataManager::GetExploreData().BeginIdleRun("1");
  Open()->Play({}, {}, false, {});
  EXPECT_TRUE(game.WaitForScene("Explore"));
}

TEST_F(PnlWinTest, ABossLeadsToTheResultOfTheLevel) {
  LevelSettleResult cleared;
  cleared.Success = true;
  Open()->Play({}, cleared, true, {});
  game.Run(0.1);
  game.Press("BtnConfirm");
  // The result opens almost at once, while the win panel may take a little longer to go.
  EXPECT_TRUE(game.WaitFor([] { return UIManager::FetchPanel<PnlResult>(); }, 0.1));
  game.Run(0.3);
  EXPECT_FALSE(UIManager::FetchPanel<PnlWin>());
}

// A step of a bar takes 0.6 s, or its share of it; after a level-up it rests for 0.08 s.
TEST_F(PnlWinTest, BarsHurryWhenTheyHaveFarToGo) {
  struct Case {
    int steps;
    double seconds;
  };
  // Three steps share 0.6 s of movement and rest twice, 0.76 s in all. Ten steps share 1.2 s and
  // rest nine times, 1.92 s in all.
  for (const auto& [steps, seconds] : {Case{1, 0.6}, Case{3, 0.6 + 2 * 0.08}, Case{10, 1.2 + 9 * 0.08}}) {
    std::vector<ExpLevelStep> way;
    // Every step but the last fills the bar and brings a level-up. The last stops at 50 of 100.
    for (int i = 0; i < steps; ++i) way.push_back({3 + i, 100, 0, i + 1 < steps ? 100 : 50, i + 1 < steps});
    Node* canvas = UIManager::CanvasOf(CanvasEnum::Normal);
    auto* bar = static_cast<CelExpBar*>(UIManager::AddNow("CelExpBar", canvas));
    bar->Setup(Member("", 1, way));
    const RoutineRun anim = bar->Run(bar->PlayAnim());
    // Looked at 0.05 s before the expected end and again shortly after it, so both a bar that is
    // too fast and one that is too slow are noticed.
    game.Run(seconds - 0.05);
    EXPECT_FALSE(anim.Done()) << steps;
    game.Run(0.1 + steps * 0.04);  // each wait ends with a frame
    EXPECT_TRUE(anim.Done()) << steps;
    bar->Close();
  }
}

TEST_F(PnlWinTest, ABannerCallsBackOnceHoweverItEnds) {
  for (const bool skipped : {false, true}) {
    int calls = 0;
    const Ref<PnlLevelUp> banner = static_cast<PnlLevelUp*>(UIManager::OpenNow("PnlLevelUp"));
    banner->Show("玩家", 3, 5, [&] { ++calls; });
    game.Run(1);
    EXPECT_EQ(calls, 0);
    if (skipped) {
      banner->SkipNow();
      // The second call must do nothing, or the callback would run twice.
      banner->SkipNow();
    }
    // Left alone, the banner ends between 1 and 1.5 s. In both rounds the callback must have run
    // once by now.
    game.Run(0.5);
    EXPECT_EQ(calls, 1);
    EXPECT_FALSE(banner);
  }
}

TEST_F(PnlWinTest, ALostBattleLeavesTheWayToTheTown) {
  ExploreData& explore = DataManager::GetExploreData();
  explore.LoadLevel("0");
  UIManager::OpenNow("PnlLose");
  game.Run(0.1);
  game.Picture("Lose");
  // The level was loaded without a battle, so this press must leave the panel open.
  game.Press("BtnLose");  // there is no battle to retreat from
  EXPECT_TRUE(UIManager::FetchPanel<PnlLose>());
  game.Press("BtnBack");
  EXPECT_TRUE(game.WaitForScene("Town"));
  EXPECT_FALSE(UIManager::FetchPanel<PnlLose>());
  // Going back to the town gives up the level, so its map must not remain.
  EXPECT_FALSE(explore.HasMap());
}

}  // namespace
}  // namespace sixfold
