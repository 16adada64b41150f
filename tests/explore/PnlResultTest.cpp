// What the screens at the end of a level show, and where they lead.
#include "explore/screens/PnlResult.h"

#include <gmock/gmock.h>

#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SoulGem.h"
#include "engine/ui/Canvas.h"
#include "explore/ExploreData.h"
#include "explore/screens/PnlResultIdle.h"
#include "shell/UIManager.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

// Feeds made-up settlement results to the result panel and follows it to its end: the order in
// which stars, level-up and confirm button appear, the list of rewards, and the place where
// confirming leads. Tests start from Cleared, a full success, and change only the fields they are
// about. The fixture for idle runs below builds on this one and adds finished rounds to
// ExploreData, whose state decides whether the panel counts down to another round or asks the
// player.
struct PnlResultTest : testing::Test {
  PnlResultTest() {
    Node::Create("GameManager")->Add<GameManager>()->SetEnabled(false);  // it would go on to the title
    DataManager::InitData();
  }
  static PnlResult* Open() { return static_cast<PnlResult*>(UIManager::OpenNow("PnlResult")); }
  static LevelSettleResult Cleared() {
    LevelSettleResult result;
    result.Success = true;
    result.LevelId = "1";
    result.TotalStarMask = 7;
    // As bits, 7 means that all three stars are held and 2 that the middle one is new, so stars 0
    // and 2 are lit from the start and star 1 lights up while the panel plays.
    result.NewlyStarMask = 2;
    // A rise from level 1 to 2, which brings up PnlLevelUp. Tests that do not want that panel in
    // their way empty this field.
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
  // The level-up comes before the new star is lit, so the checks right below must still find star
  // 1 dark.
  EXPECT_TRUE(game.WaitFor([&] { return UIManager::FetchPanel<UIBase>("PnlLevelUp"); }, 2));
  EXPECT_EQ(game.TextOf("TxtStar0"), "★ 击败首领");
  EXPECT_EQ(game.TextOf("TxtStar1"), "☆ 通关无阵亡");
  const Node* bigStars = game.Find("BigStars");
  EXPECT_TRUE(bigStars->Child(0)->Find("Won")->Active());
  EXPECT_FALSE(bigStars->Child(1)->Find("Won")->Active());
  EXPECT_TRUE(game.WaitFor([&] { return game.TextOf("TxtStar1") == "★ 通关无阵亡"; }, 3));
  EXPECT_TRUE(bigStars->Child(1)->Find("Won")->Active());
  game.Run(0.15);
  game.Picture("ResultStar");
  // The button cannot be used until the presentation has got far enough, so a press without this
  // wait might do nothing.
  EXPECT_TRUE(game.WaitFor([&] { return CanConfirm(); }, 2));
  game.Picture("Result");
  game.Press("BtnConfirm");
  EXPECT_TRUE(game.WaitForScene("Town"));
  EXPECT_FALSE(UIManager::FetchPanel<PnlResult>());
}

TEST_F(PnlResultTest, AFailureListsWhatTheRunBrought) {
  LevelSettleResult failed;
  // One star is held from before, yet a failed run must not show the stars at all.
  failed.TotalStarMask = 1;
  failed.RewardGold = 40;
  Open()->Play(failed);
  game.Run(1.2);
  game.Picture("ResultFailed");
  EXPECT_EQ(game.TextOf("TxtTitle"), "探索失败");
  EXPECT_FALSE(game.Find("StarRoot"));
  EXPECT_FALSE(game.Find("TxtLevelUp"));
  // Gold is the one reward that was set, and kinds with nothing in them get no cell.
  EXPECT_EQ(game.Find("Rewards/ScrollGrid/Content")->ChildCount(), 1);
}

TEST_F(PnlResultTest, ASweepLeadsBackToWhereItBegan) {
  LevelSettleResult swept = Cleared();
  swept.IsSweep = true;
  swept.NewlyStarMask = 0;
  swept.PlayerResult = {};
  Open()->Play(swept);
  game.Run(1.2);
  EXPECT_EQ(game.TextOf("TxtTitle"), "扫荡完成");
  // A sweep never left the scene it was started from, so confirming has to close the panel without
  // any switch of scenes.
  const int switches = GameManager::SwitchCount();
  game.Press("BtnConfirm");
  EXPECT_FALSE(UIManager::FetchPanel<PnlResult>());
  EXPECT_EQ(GameManager::SwitchCount(), switches);
}

TEST_F(PnlResultTest, AToastCoversNeitherStarsNorRewards) {
  LevelSettleResult full = Cleared();
  full.PlayerResult = {};
  // Twenty more rewards make the list as full as it is likely to get, so that the sheet is checked
  // at a large size.
  full.AdditionalRewardEntries.assign(20, LootEntry::SlimePoints(9));
  Open()->Play(full);
  game.Run(3);
  UIManager::TellMe("捕获成功！");
  game.Run(0.1);
  game.Picture("ResultToast");
  // The toast's lower edge, which has to lie above the upper edges of the sheet and of the big
  // stars.
  const float toast = Screen::Bounds(*game.Find("Toast")).y;
  EXPECT_GT(toast, Screen::Bounds(*game.Find("PnlResult/Sheet")).Top());
  for (const Node* star : game.Find("BigStars")->Children()) EXPECT_GT(toast, Screen::Bounds(*star).Top());
}

TEST_F(PnlResultTest, RewardsStandInTheirOrderAndLikeGemsTogether) {
  PlayerData& player = DataManager::GetPlayerData();
  LevelSettleResult result = Cleared();
  result.RewardItems.push_back({"", 4});
  result.AdditionalRewardEntries = {LootEntry::SlimePoints(9)};
  // Three gems for slot 2, otherwise alike, with one for slot 4 among them. The three become one
  // group at the place of the first, and the single gem follows.
  for (const int slot : {2, 4, 2, 2}) {
    const auto gem = SoulGem::Create(slot, 3, SoulGemAffixType::HpFlat, ElementType::Fire);
    player.AddSoulGem(gem);
    result.RewardSoulGemUids.push_back(gem->UID);
  }
  // Copied before the next line adds a gem that the player does not own; that one must be missing
  // from the entries.
  const std::vector<std::string> gems = result.RewardSoulGemUids;
  result.RewardSoulGemUids.push_back("sold");
  EXPECT_THAT(
      PnlResult::BuildRewardEntries(result),
      testing::ElementsAre(LootEntry::BossCore(CoreType::CrimsonEye, 2), LootEntry::Gold(860),
                           LootEntry::Crystal(100, true), LootEntry::ChaosCrystal(30), LootEntry::Item("HpPotionS", 3),
                           LootEntry::Item("Torch", 1), LootEntry::SoulGemGroup({gems[0], gems[2], gems[3]}),
                           LootEntry::SoulGem(gems[1]), LootEntry::SlimePoints(9)));
}

// --- Idle runs

struct IdleResultTest : PnlResultTest {
  // The base class has set up the data by the time run is bound, and both come before this body.
  // Neither a level-up nor a new star is left in the round, so nothing else delays the countdown.
  IdleResultTest() {
    run.BeginIdleRun("0");
    LevelSettleResult round = Cleared();
    round.PlayerResult = {};
    round.NewlyStarMask = 0;
    // The same round twice, so the sums checked at the end are double the amounts in Cleared.
    for (int i = 0; i < 2; ++i) run.AddIdleRoundResult(round);
    Open()->Play(round);
  }
  ExploreData& run = DataManager::GetExploreData();
};

TEST_F(IdleResultTest, CountsDownToTheNextRound) {
  // The next round is paid for with this ticket, which must be gone once the scene has changed.
  DataManager::GetPlayerData().AddIdleTicket(1);
  run.SetIdlePendingNextRound(true);
  game.Run(1.5);
  EXPECT_EQ(game.TextOf("TxtIdleCountdown"), "3");
  game.Picture("ResultCountdown");
  EXPECT_TRUE(game.WaitForScene("Explore"));
  EXPECT_TRUE(run.IsIdleActive());
  EXPECT_FALSE(run.IsIdlePendingNextRound());
  EXPECT_EQ(DataManager::GetPlayerData().IdleTicket(), 0);
  EXPECT_FALSE(UIManager::FetchPanel<PnlResult>());
}

TEST_F(IdleResultTest, QuickTapsFromBeforeTheCountdownDoNotEndTheRun) {
  // Taps go to a place and not to a node, because the countdown is not there yet. That the place
  // lies inside it is checked as soon as it appears; otherwise the taps would prove nothing.
  const Vec2 whereItWillBe{0, -1180};
  const auto tap = [&] { game.Tap(whereItWillBe), game.Run(0.2); };
  // At most 20 taps at 0.2 seconds each, about four seconds, so the loop ends even if the
  // countdown fails to come.
  for (int taps = 0; taps < 20 && !game.Find("IdleCountdownRoot"); ++taps) tap();
  ASSERT_TRUE(game.Find("IdleCountdownRoot"));
  EXPECT_TRUE(Screen::Bounds(*game.Find("IdleCountdownRoot")).Contains(whereItWillBe));
  // These do hit the countdown, but so soon after its appearance that they must be ignored.
  for (int taps = 0; taps < 3; ++taps) tap();
  EXPECT_TRUE(run.IsIdleActive());
}

TEST_F(IdleResultTest, ATapOnTheCountdownEndsTheRunWithItsSum) {
  // Late enough for a tap to count, unlike the quick ones in the test before.
  game.Run(1.5);
  game.Press("IdleCountdownRoot");
  game.Run(1.2);
  EXPECT_FALSE(run.IsIdleActive());
  EXPECT_FALSE(UIManager::FetchPanel<PnlResult>());
  game.Picture("ResultIdle");
  // Two rounds of 860 gold make 1720, and the other amounts double likewise. The crystals come
  // without the flag that they carry in the entries of a single round.
  EXPECT_THAT(
      PnlResultIdle::BuildMergedEntries(),
      testing::ElementsAre(LootEntry::BossCore(CoreType::CrimsonEye, 4), LootEntry::Gold(1720), LootEntry::Crystal(200),
                           LootEntry::ChaosCrystal(60), LootEntry::Item("HpPotionS", 6), LootEntry::Item("Torch", 2)));
  game.Press("BtnConfirm");
  EXPECT_TRUE(game.WaitForScene("Town"));
}

TEST_F(IdleResultTest, WithoutATicketThePlayerDecides) {
  // Spends whatever is there, so the test does not depend on how many tickets a new player has.
  // With none left a question replaces the countdown, and declining it leads to the sum of the
  // run.
  DataManager::GetPlayerData().SpendIdleTicket(DataManager::GetPlayerData().IdleTicket());
  ASSERT_TRUE(game.WaitFor([] { return UIManager::FetchPanel<UIBase>("RecCommon"); }));
  game.Press("BtnNo");
  EXPECT_TRUE(game.WaitFor([] { return UIManager::FetchPanel<PnlResultIdle>(); }));
}

}  // namespace
}  // namespace sixfold
