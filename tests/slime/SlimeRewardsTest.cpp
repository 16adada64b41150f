// The activity's phases, and the rules of trials, showdown, shop and achievements that need no battle.
#include "data/ConfigManager.h"
#include "data/Servant.h"
#include "data/configs/ActivityConfig.h"
#include "data/configs/ConfigTables.h"
#include "slime/ActivitySystem.h"
#include "slime/SlimeAchievementSystem.h"
#include "slime/SlimeShopSystem.h"
#include "slime/SlimeShowdownSystem.h"
#include "slime/SlimeTest.h"
#include "slime/SlimeTrialSystem.h"
#include "support/Allocations.h"
#include "support/TestTime.h"

namespace sixfold {
namespace {

using Achievements = SlimeAchievementSystem;
using Shop = SlimeShopSystem;
using Showdown = SlimeShowdownSystem;

// Adds a controllable clock and shortcuts that write progress straight into the saved data, so
// that no run, trial or showdown has to be played.
class SlimeRewards : public SlimeTest {
 protected:
  // Requests the network time and lets the game run until the session knows its day, then returns
  // that day. Until a test calls this the day is unknown, which several rules treat as a case of
  // its own.
  int LearnToday() {
    NetworkTimeService::GetUnixTimeAsync();
    EXPECT_TRUE(game.WaitFor([] { return NetworkTimeService::TryGetSessionDayStamp().has_value(); }));
    return NetworkTimeService::TryGetSessionDayStamp().value_or(0);
  }
  static void ClearTrials(int tier) {
    for (const AttributeKey key : SlimeState::AptitudeKeys) Data().SetTrialClearedTier(key, tier);
  }
  // Brings the saved data to the point where every achievement can be claimed. The 80 is added on
  // top of the slime's own aptitude, so it reaches the threshold of 80 whatever the configured
  // base is.
  static void AchieveEverything() {
    Data().MarkClearedAndCheckFirstTime();
    for (int i = 0; i < 50; ++i) Data().UnlockSkill(Format("Skill{0}", i));
    ClearTrials(3);
    Data().RecordShowdownGradeEver(6);
    for (int type = 0; type < 5; ++type) Data().SetEnhanceLevel(SlimeEnhanceType(type), 10);
    for (const AttributeKey key : SlimeState::AptitudeKeys) Data().GetCommittedSlime("Slime").AddAptitudeBonus(key, 80);
  }

  TestTime time;
};

TEST_F(SlimeRewards, ThePhasesFollowTheDates) {
  ActivityConfig config;
  config.startDateBeijing = "2026-09-01";
  const int start = *config.GetStartDayStamp(), end = config.GetEndDayStamp();
  using enum ActivityPhase;
  // The end day itself no longer counts as active: it and the day after are for redeeming, and the
  // activity is closed from end + 2.
  for (const auto& [day, phase] : {std::pair{start - 1, NotStarted},
                                   {start, Active},
                                   {end - 1, Active},
                                   {end, Redeem},
                                   {end + 1, Redeem},
                                   {end + 2, Closed}})
    EXPECT_EQ(ActivitySystem::GetPhase(&config, day), phase) << day - end;
  // With a start date set, an unknown day counts as not started.
  EXPECT_EQ(ActivitySystem::GetPhase(&config, {}), NotStarted);
  config.startDateBeijing = config.endDateBeijing = "";
  EXPECT_EQ(ActivitySystem::GetPhase(&config, 0), Active);
  EXPECT_EQ(ActivitySystem::GetPhase(&config, end + 9999), Active);
}

TEST_F(SlimeRewards, TheEntranceShowsUntilTheActivityIsKnownToBeClosed) {
  ActivityConfig config;
  config.endDateBeijing = "2020-01-01";
  // One level short of the entrance's condition; 4 is enough.
  Player().highestClearedLevel = 3;
  EXPECT_FALSE(ActivitySystem::IsEntranceVisible(&config));
  Player().highestClearedLevel = 4;
  time.SetOnline(false);
  // Offline the day stays unknown: entering gives no phase, and the entrance remains although the
  // end date has passed.
  const auto offline = ActivitySystem::TryEnterAsync(&config);
  ASSERT_TRUE(game.WaitFor([&] { return offline.Done(); }));
  EXPECT_EQ(offline.Result(), std::nullopt);
  EXPECT_TRUE(ActivitySystem::IsEntranceVisible(&config));

  time.SetOnline(true);
  // The successful request makes the day known, and only then does the entrance disappear.
  const auto online = ActivitySystem::TryEnterAsync(&config);
  ASSERT_TRUE(game.WaitFor([&] { return online.Done(); }));
  EXPECT_EQ(online.Result(), ActivityPhase::Closed);
  EXPECT_FALSE(ActivitySystem::IsEntranceVisible(&config));
}

TEST_F(SlimeRewards, TrialsAndShowdownRefuseInOrder) {
  const auto trial = [] { return SlimeTrialSystem::TryStartChallenge(AttributeKey::Luck); };
  EXPECT_EQ(trial(), "通关大地图冒险后解锁考验");
  Data().MarkClearedAndCheckFirstTime();
  EXPECT_EQ(trial(), "尚未编队，请先在冒险模块编队后再来挑战");
  // There is still no formation, so this answer shows that a finished trial is noticed before a
  // missing team.
  ClearTrials(3);
  EXPECT_EQ(trial(), "该考验已全部通关");
  EXPECT_EQ(Showdown::TryStartChallenge(), "尚未编队，请先在冒险模块编队后再来挑战");
  // A running session now outranks both of the earlier answers.
  DataManager::GetExploreData().BeginSlimeTrialSession({}, "DemonHost", 1);
  EXPECT_EQ(trial(), "当前有其他活动战斗正在进行，请先完成或退出");
  EXPECT_EQ(Showdown::TryStartChallenge(), "当前有其他活动战斗正在进行，请先完成或退出");
  // Tier -1 stands for a trial not cleared at all. The session is still open, so for the showdown
  // the lock is checked first, then the session, then the formation.
  Data().SetTrialClearedTier(AttributeKey::Agility, -1);
  EXPECT_EQ(Showdown::TryStartChallenge(), "通关全部6项考验（任意难度）后解锁决战");
  // None of the refusals may leave a challenge waiting to begin.
  EXPECT_FALSE(SlimeTrialSystem::HasPendingChallenge() || Showdown::HasPendingChallenge());
}

TEST_F(SlimeRewards, TheDailyRewardPaysTheDaysBestOnce) {
  // Both sides of the lowest and the highest step, and a negative damage, which still earns D.
  for (const auto& [damage, grade] : {std::pair{-1, "D"}, {299, "D"}, {300, "C"}, {1999, "SS"}, {2000, "SSS"}})
    EXPECT_EQ(Showdown::GetGradeName(damage), grade);
  const auto claim = [] {
    std::string message;
    // Claimed in a statement of its own, because the message is filled by the call and the order
    // in which arguments are evaluated is not fixed.
    const int points = Showdown::ClaimDailyReward(message);
    return Format("{0} {1}", points, message);
  };
  EXPECT_EQ(claim(), "0 需要联网校时才能进入活动，请检查网络");
  const int today = LearnToday();
  EXPECT_EQ(claim(), "0 今日还未挑战过决战");
  Data().SubmitShowdownDamage(today, 700);
  // A weaker second attempt must not replace the 700, which is worth grade B and 300 points.
  Data().SubmitShowdownDamage(today, 400);
  EXPECT_EQ(Showdown::GetDailyClaimablePoints(), 300);
  EXPECT_EQ(claim(), "300 领取成功！按今日评级B发放奖励");
  EXPECT_EQ(claim(), "0 今日的决战大额奖励已领取过了");
  EXPECT_EQ(Data().Points(), 300);
  time.AddDays(1);
  // The new day has to be learned again before the best grade and the claim start afresh.
  LearnToday();
  EXPECT_EQ(Showdown::GetDailyBestGradeName(), "");
  EXPECT_FALSE(Showdown::IsDailyRewardClaimedToday());
}

TEST_F(SlimeRewards, LimitedGoodsSellOut) {
  const int crystal = Player().crystal;
  Data().AddPoints(499);
  EXPECT_EQ(Shop::TryPurchaseLimitedItem(SlimeShopLimitedItem::Crystal), "活动积分不足");
  // 499 + 9501 = 10000, exactly twenty times the price of 500. The next attempt has no points left
  // either, yet is refused for the limit, so the limit is checked first.
  Data().AddPoints(9501);
  for (int i = 0; i < 20; ++i) ASSERT_EQ(Shop::TryPurchaseLimitedItem(SlimeShopLimitedItem::Crystal), "");
  EXPECT_EQ(Shop::TryPurchaseLimitedItem(SlimeShopLimitedItem::Crystal), "本次活动兑换已达上限");
  EXPECT_EQ(Player().crystal - crystal, 2000);
  EXPECT_EQ(Data().Points(), 0);
  // Each item counts its own limit.
  EXPECT_EQ(Shop::GetLimitedItemRemaining(SlimeShopLimitedItem::SweepTicket), 20);
}

TEST_F(SlimeRewards, SkinsAndTheLaurelWaitForTheirConditions) {
  Data().AddPoints(15000);
  EXPECT_EQ(Shop::GetSkinCharacterIds().size(), 7u);
  // Refused although the points would do, and not among the seven skins on offer.
  EXPECT_EQ(Shop::TryPurchaseSkin("RainbowSlime"), "获得彩虹史莱姆后才可兑换该皮肤");
  EXPECT_EQ(Shop::TryPurchaseSkin("Slime"), "");
  EXPECT_EQ(Shop::TryPurchaseSkin("Slime"), "该皮肤已拥有");
  EXPECT_EQ(Shop::TryPurchaseSlimeLaurel(), "首次完成决战后才可兑换史莱姆桂冠");

  Shop::MarkLaurelUnlockSeen();  // too early to count
  // Grade 0 is D, the lowest, and already counts as a finished showdown. The mark set before it
  // must not hide the red dot.
  Data().RecordShowdownGradeEver(0);
  EXPECT_TRUE(Shop::HasLaurelUnlockRedDot());
  Shop::MarkLaurelUnlockSeen();
  EXPECT_FALSE(Shop::HasLaurelUnlockRedDot());
  EXPECT_EQ(Shop::TryPurchaseSlimeLaurel(), "");
  EXPECT_EQ(Shop::TryPurchaseSlimeLaurel(), "本次活动兑换已达上限");
  EXPECT_EQ(Data().Points(), 0);
}

TEST_F(SlimeRewards, ACloneHasTheSlimesAptitudeSkillsAndRank) {
  // With no points at all, the wrong character is named before the lack of points.
  EXPECT_EQ(Shop::TryPurchaseSlimeClone("Wolf"), "请选择一只史莱姆");
  EXPECT_EQ(Shop::TryPurchaseSlimeClone("RedSlime"), "活动积分不足");
  SlimeState& state = Data().GetCommittedSlime("RedSlime");
  // The clone takes over aptitude, skills and rank but starts at level 1.
  state.Level = 20;
  state.AddAptitudeBonus(AttributeKey::Luck, 40);
  state.SkillIds = {"", "WolfBite"};
  Data().AddPoints(2500);
  ASSERT_EQ(Shop::TryPurchaseSlimeClone("RedSlime"), "");

  // The new servant is expected at the back of the list.
  const auto owned = DataManager::GetExploreData().GetServantsData();
  const Servant& clone = *owned.back()->BoundServant();
  EXPECT_EQ(clone.Level(), 1);
  EXPECT_EQ(clone.GetAptitude(AttributeKey::Luck), Slimes::GetTotalAptitude(state, AttributeKey::Luck));
  EXPECT_THAT(clone.SkillIds(), testing::ElementsAre("RedSlimeBoil", "WolfBite"));
  EXPECT_EQ(clone.StoredRank(), Slimes::GetCertifiedRank(state));
  // Keeps the codex check below from being met by two zeros.
  ASSERT_GT(clone.Rank(), 0);
  EXPECT_EQ(DataManager::GetPlayerData().GetCodexStat("RedSlime")->maxRank, clone.Rank());
  EXPECT_EQ(Data().Points(), 0);
}

TEST_F(SlimeRewards, AchievementsBeginAtTheirThresholds) {
  using enum SlimeAchievementId;
  const auto achieved = [] {
    std::vector<SlimeAchievementId> ids;
    std::ranges::copy_if(Achievements::AllIds(), std::back_inserter(ids), Achievements::IsAchieved);
    return ids;
  };
  // Everything here stops one step short: nine skills, one trial of six open, enhancement level 9
  // and an aptitude of 79.
  for (int i = 0; i < 9; ++i) Data().UnlockSkill(Format("Skill{0}", i));
  ClearTrials(2);
  Data().SetTrialClearedTier(AttributeKey::Luck, -1);
  Data().SetEnhanceLevel(SlimeEnhanceType::ExpRate, 9);
  // Worked out from the configured base, so the test holds when that base is changed.
  const int missing = 80 - Slimes::GetBaseAptitude("BlackSlime", AttributeKey::Agility);
  Data().GetCommittedSlime("BlackSlime").AddAptitudeBonus(AttributeKey::Agility, missing - 1);
  EXPECT_THAT(achieved(), testing::IsEmpty());

  Data().UnlockSkill("Tenth");
  // The weakest of the six trials decides: the others stand at 2, so tier 1 completes Easy and
  // Normal but nothing higher.
  Data().SetTrialClearedTier(AttributeKey::Luck, 1);
  // Grade 1 is C and brings the achievement for D with it.
  Data().RecordShowdownGradeEver(1);
  Data().SetEnhanceLevel(SlimeEnhanceType::ExpRate, 10);
  Data().GetCommittedSlime("BlackSlime").AddAptitudeBonus(AttributeKey::Agility, 1);
  EXPECT_THAT(achieved(), testing::ElementsAre(Skill10, TrialAllEasy, TrialAllNormal, ShowdownGradeD, ShowdownGradeC,
                                               EnhanceMaxExpRate, AttributeAgility));
}

TEST_F(SlimeRewards, TheLastClaimBringsTheRainbowSlimeOnce) {
  AchieveEverything();
  const int chaos = Player().chaosCrystal;
  for (const SlimeAchievementId id : Achievements::AllIds()) {
    bool gotAll = false;
    EXPECT_TRUE(Achievements::TryClaim(id, gotAll));
    // Read before the second claim, which is handed the same variable. Only the last id in the
    // list completes the set.
    EXPECT_EQ(gotAll, id == SlimeAchievementId::AttributeLuck);
    EXPECT_FALSE(Achievements::TryClaim(id, gotAll));
  }
  EXPECT_EQ(Data().Points(), 10560);
  EXPECT_EQ(Player().chaosCrystal - chaos, 1100);
  // The reward came with the last claim, so asking for it directly gives nothing more.
  EXPECT_FALSE(Achievements::TryGrantAllReward());
  EXPECT_EQ(Shop::GetSkinCharacterIds().back(), "RainbowSlime");
}

TEST_F(SlimeRewards, NothingIsClaimedOnceTheActivityHasEnded) {
  const ConfigOverride ended({{"Assets/Configs/ActivityConfigs/Test.json",
                               R"({"activityId": "SlimeAdventure", "endDateBeijing": "2023-11-15"})"}});
  AchieveEverything();
  EXPECT_TRUE(Achievements::CanClaim(SlimeAchievementId::Skill10)) << "the day is not known yet";
  // Once the day is known the same achievement is refused, and no points are paid.
  LearnToday();
  bool gotAll = false;
  EXPECT_FALSE(Achievements::TryClaim(SlimeAchievementId::Skill10, gotAll));
  EXPECT_EQ(Data().Points(), 0);
}

TEST_F(SlimeRewards, AskingForClaimsAllocatesNothing) {
  LearnToday();
  // Does the questions that the red dots need and returns by how much the allocation counter rose;
  // the answers themselves don't matter.
  const auto allocationsOfAFrame = [] {
    const int64_t before = Allocations();
    for (const SlimeAchievementId id : Achievements::AllIds()) Achievements::CanClaim(id);
    Shop::HasLaurelUnlockRedDot();
    Showdown::CanClaimDailyReward();
    return Allocations() - before;
  };
  allocationsOfAFrame();  // creates the committed slimes
  EXPECT_EQ(allocationsOfAFrame(), 0);
  // Asked again with everything achieved, since claimable rewards may take other paths than
  // missing ones.
  AchieveEverything();
  EXPECT_EQ(allocationsOfAFrame(), 0);
}

}  // namespace
}  // namespace sixfold
