/*
 * Takes the player through the adventure ranks: conditions are met, each is claimed once, and a
 * promotion raises the rank and clears the record of both. An empty text from a claim or promotion
 * means success, any other is the reason for the refusal. The tests write the player's state
 * directly and read the outcome from it. Privileges need network time, so a promotion without it
 * leaves its rank waiting, while one with it grants them at once.
 */
#include "challenges/AdventureRankSystem.h"
#include "challenges/ChallengeTest.h"
#include "collection/MonthlyCardSystem.h"

namespace sixfold {
namespace {

using AdventureRankTest = ChallengeTest;
using Ranks = AdventureRankSystem;

TEST_F(AdventureRankTest, AWholeRankPays300) {
  player.servants.clear();
  EXPECT_FALSE(Ranks::HasClaimable());
  EXPECT_EQ(Ranks::TryClaimCondition(0), "条件尚未达成");
  Field({"Wolf", "InternMage"});
  GiveGem();
  player.UnlockTrinket("GoldBonus");
  player.highestClearedLevel = 4;
  // Checked while the gem is still owned. Once it is gone, the claim of condition 2 below can only
  // succeed because the condition was remembered as met.
  EXPECT_TRUE(Ranks::HasClaimable());
  player.soulGems.clear();  // achieved stays achieved

  // Promotion is tried before each claim, so it is also refused with four of the five rewards
  // taken. The second claim of the same index must pay nothing.
  for (int index = 0; index < 5; ++index) {
    EXPECT_EQ(Ranks::TryPromote(), "领取全部条件奖励后才能晋级");
    EXPECT_EQ(Ranks::TryClaimCondition(index), "");
    EXPECT_EQ(Ranks::TryClaimCondition(index), "奖励已领取");
  }
  // An index past the last condition is answered like one that is not met.
  EXPECT_EQ(Ranks::TryClaimCondition(5), "条件尚未达成");
  EXPECT_TRUE(Ranks::HasClaimable()) << "the promotion is ready";
  EXPECT_EQ(Ranks::TryPromote(), "");
  // Both masks start again at 0, since the next rank has its own conditions.
  EXPECT_EQ(std::tuple(player.adventureRank, player.adventureAchievedMask, player.adventureClaimedMask),
            std::tuple(1, 0, 0));
  EXPECT_EQ(player.chaosCrystal, 300);
  EXPECT_THAT(player.ungrantedRanks, testing::ElementsAre(1)) << "its privileges wait for network time";
}

TEST_F(AdventureRankTest, ConditionsGrowWithTheRank) {
  const SoulGemPtr gem = GiveGem({.star = 7});
  // Each row is tried one level below the need and exactly at it: for rank 2 the gem fails at
  // level 9 and passes at 10.
  for (const auto& [rank, neededLevel, text] : {std::tuple(1, 1, "拥有1枚强化过的魂晶"),
                                                {2, 10, "拥有1枚强化到10级的魂晶"},
                                                {6, 30, "拥有1枚强化到30级的魂晶"}}) {
    gem->Level = neededLevel - 1;
    EXPECT_FALSE(Ranks::EvaluateCondition(player, rank, 2));
    gem->Level = neededLevel;
    EXPECT_TRUE(Ranks::EvaluateCondition(player, rank, 2));
    EXPECT_EQ(Ranks::GetConditionDescription(rank, 2), text);
  }
  EXPECT_FALSE(Ranks::EvaluateCondition(player, 2, 1));
  player.AddServant("Jeanne", 30)->SetRank(2);
  EXPECT_TRUE(Ranks::EvaluateCondition(player, 2, 1)) << "a chaos being counts as a human";
  EXPECT_EQ(Ranks::GetConditionDescription(2, 1), "拥有1名2阶人类角色");
  EXPECT_EQ(Ranks::GetConditionDescription(0, 3), "拥有1个饰品");
  EXPECT_EQ(Ranks::GetConditionDescription(2, 4), "通关关卡21");
}

TEST_F(AdventureRankTest, PromotionsGrantVipCardsAndTheLimitedPoolAtOnce) {
  TestTime time;
  // The time has to be fetched before the first promotion, or there would be no day stamp to read
  // and the grants would wait.
  FetchTime();
  const int today = *NetworkTimeService::TryGetSessionDayStamp();
  // Totals after each promotion, not what it adds: the small card stands at 30 days after ranks 1
  // and 2, and at 60 after rank 3.
  const struct {
    int smallCardDays, monthlyCardDays, poolDays;
  } after[] = {{30, 0, 0}, {30, 0, 0}, {60, 0, 7}, {60, 30, 14}, {90, 30, 21}, {90, 60, 28}, {90, 60, 35}};
  for (int rank = 1; const auto& expected : after) {
    SCOPED_TRACE(rank);
    // 31 is 11111 in binary: all five conditions achieved and claimed, so only the promotion is
    // left.
    player.SetAdventureState(rank - 1, 31, 31);
    ASSERT_EQ(Ranks::TryPromote(), "");
    EXPECT_EQ(player.vipLevel, rank);
    EXPECT_EQ(std::max(0, player.smallCardExpiryDay - today), expected.smallCardDays);
    EXPECT_EQ(std::max(0, player.monthlyCardExpiryDay - today), expected.monthlyCardDays);
    // Seconds to whole days, rounded down: 604,800 left are 7 days, one second less would be 6. So
    // the clock must not move on between the promotion and this line.
    EXPECT_EQ(std::max<int64_t>(0, player.GetSummonPoolExpiry("SeravineLimited") - time.Now()) / 86400,
              expected.poolDays);
    // Compares with the rank just reached and then moves on to the next, so this must stay the
    // last use of the rank in the loop. Only rank 7 makes the card last for life.
    EXPECT_EQ(player.monthlyCardLifetime, rank++ == 7);
  }
  EXPECT_FALSE(MonthlyCardSystem::HasClaimable(player, today)) << "today's rewards are paid";

  // After the seventh promotion no conditions are left, and claims and promotions give the same
  // answer.
  EXPECT_TRUE(Ranks::GetConditions().empty());
  EXPECT_FALSE(Ranks::HasClaimable());
  EXPECT_EQ(Ranks::TryClaimCondition(0), "至此传说已成");
  EXPECT_EQ(Ranks::TryPromote(), "至此传说已成");
}

}  // namespace
}  // namespace sixfold
