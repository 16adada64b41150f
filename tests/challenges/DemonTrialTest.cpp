/*
 * Checks the demon trial: which element a day has, what an attempt costs and what the reached
 * phase pays. The day comes from the session's network time, so tests that depend on it move
 * TestTime and then call FetchTime. An attempt is a pair of calls, since TryStartChallenge leaves
 * a challenge pending until SettleChallenge ends it.
 */
#include "challenges/ChallengeTest.h"
#include "challenges/DemonTrialSystem.h"

namespace sixfold {
namespace {

using DemonTrialTest = ChallengeTest;
using Trial = DemonTrialSystem;

TEST_F(DemonTrialTest, TheElementChangesAtMidnightInUtcPlus8) {
  EXPECT_FALSE(Trial::GetTodayElement());
  TestTime time(TestTime::kNoon + 12 * 3600 - 60);
  FetchTime();
  EXPECT_EQ(Trial::GetTodayElement(), ElementType::Wood);
  time.Set(time.Now() + 60);
  FetchTime();
  EXPECT_EQ(Trial::GetTodayElement(), ElementType::Electric);
  // Weekdays count from Monday as 0, and day 0, 1970-01-01, was a Thursday. Four days earlier, 3 -
  // 4 = -1 must wrap to 6, which the plain C++ remainder would not do.
  EXPECT_EQ(Trial::GetWeekdayFromDayStamp(0), 3);
  EXPECT_EQ(Trial::GetWeekdayFromDayStamp(-4), 6);
}

TEST_F(DemonTrialTest, FreeTicketsComeFirstThenTheChosenCurrency) {
  const auto play = [](bool useChaosCrystal) {
    const std::string refusal = Trial::TryStartChallenge(useChaosCrystal);
    if (!refusal.empty()) return refusal;
    EXPECT_EQ(Trial::TryStartChallenge(useChaosCrystal), "有正在进行的挑战");
    Trial::SettleChallenge(0, ElementType::Fire);
    return refusal;
  };
  Field({"InternMage"});
  player.crystal = 399;
  player.chaosCrystal = 199;
  player.SetMonthlyCardLifetime(true);
  EXPECT_EQ(play(false), "已完成全部挑战");
  player.highestClearedLevel = 8;
  EXPECT_EQ(play(false), "需要联网校时，请检查网络后重试");

  TestTime time;
  FetchTime();
  // Four attempts are free whichever currency is chosen. After them one costs 100 chaos crystals
  // (199 to 99) or 200 crystals (399 to 199), and neither rest pays for another.
  for (int i = 0; i < 4; ++i) EXPECT_EQ(play(true), "");
  EXPECT_EQ(std::pair(player.crystal, player.chaosCrystal), std::pair(399, 199));
  EXPECT_EQ(play(true), "");
  EXPECT_EQ(play(true), "混沌水晶不足");
  EXPECT_EQ(play(false), "");
  EXPECT_EQ(play(false), "水晶不足");
  EXPECT_EQ(std::tuple(player.crystal, player.chaosCrystal, Trial::GetUsedToday()), std::tuple(199, 99, 6));
  time.AddDays(1);
  FetchTime();
  EXPECT_TRUE(Trial::HasFreeTicketAvailable());
}

TEST_F(DemonTrialTest, EveryBattlePaysBloodAndEveryGradeIsClaimedOnceForEachElement) {
  EXPECT_FALSE(Trial::SettleChallenge(0, ElementType::Dark));
  EXPECT_EQ(Trial::SettleChallenge(1, ElementType::None)->grade, "D");
  EXPECT_EQ(Trial::SettleChallenge(6, ElementType::Fire)->grade, "B");
  EXPECT_EQ(Trial::SettleChallenge(3, ElementType::Fire)->grade, "C");
  EXPECT_EQ(Trial::SettleChallenge(99, ElementType::Reality)->grade, "SSS");
  EXPECT_EQ(player.demonBlood, 1 + 3 + 2 + 8);
  EXPECT_EQ(Trial::GetBestPhase(), 99);

  std::vector<std::string> claims;
  // Fire's best phase of 6 opens D, C and B, and the later 3 does not lower it. Reality's SSS pays
  // blood but no grade reward.
  while (const auto claim = Trial::ClaimNextGradeReward())
    claims.push_back(Format("{0} {1}", ToName(claim->element), claim->tier.grade));
  EXPECT_THAT(claims, testing::ElementsAre("Fire D", "Fire C", "Fire B", "None D"));
  EXPECT_EQ(player.chaosCrystal, 20 + 30 + 50 + 20);
}

}  // namespace
}  // namespace sixfold
