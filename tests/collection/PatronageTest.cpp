// Cards and VIP levels, and their daily rewards.
#include <gmock/gmock.h>

#include "collection/MonthlyCardSystem.h"
#include "collection/VipSystem.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/configs/ConfigTables.h"
#include "shell/UIManager.h"
#include "support/TestGame.h"
#include "support/TestTime.h"

namespace sixfold {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Cards = MonthlyCardSystem;

constexpr int64_t kDay = 86400;

struct PatronageTest : testing::Test {
  PatronageTest() { game.WaitForScene("Title"), game.JumpToTown(); }
  // Two claims run at the same time, as when the town is entered again before the first answer.
  // They must pay once between them. The first task is kept until it is done, so the caller can
  // check the result right away.
  void EnterTown() {
    const Task<> claim = Cards::TryClaimDaily();
    Cards::TryClaimDaily();  // overlaps the first
    game.WaitFor([&] { return claim.Done(); });
  }
  std::string Toast() { return game.Find("TxtTellMe") ? game.TextOf("TxtTellMe") : ""; }

  TestGame game;
  TestTime time;
  const ConfigOverride configs{{{"Assets/Configs/VipConfigs/Test.json", R"({"tiers": [
      {"level": 1, "tierName": "铜", "dailyChaosCrystal": 10},
      {"level": 3, "dailyChaosCrystal": 30, "dailyChaosEssence": 2},
      {"level": 5, "dailyChaosCrystal": 100, "dailyChaosEssence": 1}]})"}}};
  PlayerData& player = DataManager::GetPlayerData();
  // Members are initialised in the order of declaration, so this has to stay below time.
  const int today = Cards::DayStampFromUnix(time.Now());
};

TEST_F(PatronageTest, ATimedCardRunsThirtyDaysFromTheLaterOfTodayAndItsEnd) {
  struct Activation {
    int day, daysLeft, chaosCrystal;
  };
  // The second card is added to the first: 30 + 30 = 60 days. On day 10, 50 are left and become
  // 80, which ends on day 90. By day 95 that is over, so the count starts again at 30. The 333
  // crystals come once a day, so the second activation on day 0 pays none.
  for (const auto [day, daysLeft, chaosCrystal] :
       {Activation{0, 30, 333}, {0, 60, 333}, {10, 80, 666}, {95, 30, 999}}) {
    Cards::RedeemActivate(2, time.Now() + day * kDay);
    EXPECT_EQ(Toast(), Format("月亮祝福已激活，剩余{0}天，每天进入游戏可领取奖励", daysLeft));
    EXPECT_EQ(player.chaosCrystal, chaosCrystal);
    EXPECT_TRUE(Cards::IsCardActive(player, 2, today + day + daysLeft - 1));
    // The expiry day itself is no longer covered: the last active day is one before it.
    EXPECT_FALSE(Cards::IsCardActive(player, 2, today + day + daysLeft));
  }
}

TEST_F(PatronageTest, EverythingOfADayComesInOneList) {
  player.SetMonthlyCardExpiryDay(3, today + 2);
  EXPECT_THAT(Cards::CollectForDay(player, today), ElementsAre(LootEntry::SweepTicket(3)));

  player.SetMonthlyCardLifetime(true);
  player.SetMonthlyCardExpiryDay(2, today + 2);
  player.SetVipLevel(4);  // no such tier: the third's reward
  EXPECT_EQ(Cards::GetActiveCardCount(player, today + 1), 3);
  // 1363 is 1000 from the lifetime card, 333 from card 2 and 30 from the VIP tier. The rewards of
  // all sources are added up by kind.
  EXPECT_THAT(Cards::CollectForDay(player, today + 1),
              ElementsAre(LootEntry::ChaosCrystal(1363), LootEntry::ChaosEssence(2), LootEntry::SweepTicket(6)));
  EXPECT_EQ(std::tuple(player.chaosCrystal, player.chaosEssence, player.sweepTicket), std::tuple(1363, 2, 9));
  // The last claimed day is compared by order and not just for equality, so a clock set back
  // cannot pay again.
  EXPECT_THAT(Cards::CollectForDay(player, today), IsEmpty()) << "an earlier day";
  EXPECT_EQ(Cards::GetActiveCardCount(player, today + 2), 1);
}

TEST_F(PatronageTest, ARiseOnAClaimedDayPaysTheDifference) {
  VipSystem::RedeemActivate(3, time.Now());
  EXPECT_EQ(Toast(), "VIP3特权已激活，每天进入游戏可领取奖励");
  // The day's reward was already claimed at level 3, so level 5 adds 100 - 30 = 70 crystals. It
  // has less essence than level 3, 1 against 2, and that difference is not taken back. The card
  // for level 1 afterwards does not lower the level.
  VipSystem::RedeemActivate(5, time.Now() - kDay);  // by a device clock that is behind
  VipSystem::RedeemActivate(1, time.Now());
  EXPECT_EQ(Toast(), "铜特权已激活，每天进入游戏可领取奖励");
  EXPECT_EQ(std::tuple(player.vipLevel, player.chaosCrystal, player.chaosEssence), std::tuple(5, 100, 2));
  EXPECT_FALSE(Cards::HasClaimable(player, today));
  EXPECT_TRUE(Cards::HasClaimable(player, today + 1));
}

TEST_F(PatronageTest, TheTownPaysOnceADayByNetworkTime) {
  // Without this the session would already know the time, and the check below could not tell
  // whether entering the town has asked for it.
  NetworkTimeService::Forget();  // the login reward has asked
  EnterTown();
  EXPECT_EQ(NetworkTimeService::TryGetSessionUnixTime(), std::nullopt) << "nothing to claim, so no request";

  player.SetMonthlyCardLifetime(true);
  time.SetOnline(false);
  EnterTown();
  EXPECT_EQ(Toast(), "每日奖励需联网领取，请检查网络");
  EXPECT_EQ(player.chaosCrystal, 0);

  time.SetOnline(true);
  const int64_t midnight = TestTime::kNoon + kDay / 2;  // in UTC+8
  // Five seconds before midnight is still the claimed day and pays nothing. Midnight itself begins
  // the next day and pays the second 1000.
  for (const auto [now, chaosCrystal] : {std::pair{TestTime::kNoon, 1000}, {midnight - 5, 1000}, {midnight, 2000}}) {
    time.Set(now);
    EnterTown();
    EXPECT_EQ(player.chaosCrystal, chaosCrystal);
  }
  EXPECT_TRUE(UIManager::FetchPanel<UIBase>("PnlItemGain"));
}

}  // namespace
}  // namespace sixfold
