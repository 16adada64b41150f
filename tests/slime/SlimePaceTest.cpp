// Everything in the slime adventure can be reached with the shipped data, and at the intended pace.
//
//   SIXFOLD_PLAYERS=200 build/test_slime --gtest_filter='SlimePace*'     more players, and a line about each
#include <gtest/gtest.h>

#include "data/DataManager.h"
#include "engine/platform/Random.h"
#include "player/SimulatedSlimePlayer.h"
#include "slime/SlimeAchievementSystem.h"
#include "slime/SlimeShopSystem.h"
#include "slime/SlimeTrialSystem.h"
#include "support/SlimeRolls.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

// The latest run in which each player may reach the goal.
constexpr int kFirstClearWithin = 3, kAllAchievementsWithin = 40, kAllGoodsWithin = 60;  // runs
constexpr int kBossRounds = 4;  // on average, until it first falls

SlimeAdventureData& Data() { return DataManager::GetSlimeAdventureData(); }

// Buys what the points allow, and tells whether the shop is bought out.
bool BuyGoods() {
  using Shop = SlimeShopSystem;
  bool boughtOut = true;
  // An empty answer means the purchase worked, so the inner loop ends at the first refusal. That
  // may be for lack of points, which is why the remaining stock is asked afterwards.
  for (int i = 0; i < EnumCount<SlimeShopLimitedItem>(); ++i) {
    while (Shop::TryPurchaseLimitedItem(SlimeShopLimitedItem(i)).empty()) continue;
    boughtOut &= Shop::GetLimitedItemRemaining(SlimeShopLimitedItem(i)) == 0;
  }
  for (const std::string& id : Shop::GetSkinCharacterIds()) {
    Shop::TryPurchaseSkin(id);
    boughtOut &= Shop::IsSkinUnlocked(id);
  }
  Shop::TryPurchaseSlimeLaurel();
  // The order matters: the clone and the gold are bought only once the limited goods, skins and
  // laurel are owned and the points cover both, so a call that falls short spends nothing on them.
  return boughtOut && Shop::IsSlimeLaurelOwned() && Shop::IsSkinUnlocked(Shop::kRainbowSlimeId) &&
         Data().Points() >= Shop::CloneCost + Shop::GoldCost && Shop::TryPurchaseSlimeClone("Slime").empty() &&
         Shop::TryPurchaseGold().empty();
}

TEST(SlimePace, APlainPlayerReachesEverything) {
  // Sets the number of players and also turns on the printed line for each.
  const char* asked = std::getenv("SIXFOLD_PLAYERS");
  SlimeNotes notes;
  for (int seed = 1; seed <= (asked ? std::atoi(asked) : 5); ++seed) {
    TestBattle battle;
    DataManager::InitData();
    Random::Seed(uint64_t(seed));
    SeedSlimeStreams(uint64_t(seed) * 10);
    TestGame::MarkTutorialDone();
    SimulatedSlimePlayer player(battle);
    // Goals by the run that first reached them. A goal is added again in later runs, so the first
    // entry has to stand; otherwise ClearAdventure would miss its limit of 3.
    OrderedMap<std::string, int> reachedInRun;
    int clears = 0, run = 0;
    // The run number rises only while the goods are missing. Going on to 120 runs gives a late
    // player a real number in the story.
    while (!reachedInRun.Contains("goods") && ++run <= 2 * kAllGoodsWithin) {
      clears += player.PlayRun();
      player.FightTrials();
      player.FightShowdown();
      // Comes after the fights so that what they earned is claimed within the same run.
      player.ClaimAndEnhance();
      for (const SlimeAchievementId id : SlimeAchievementSystem::AllIds())
        if (SlimeAchievementSystem::IsClaimed(id)) reachedInRun.Add(std::string(ToName(id)), run);
      if (Data().IsSkillUnlocked("MouseBite") || Data().IsSkillUnlocked("WolfBite")) reachedInRun.Add("physical", run);
      // Nothing is spent in the shop before the last achievement is rewarded.
      if (!Data().AllAchievementsRewardGranted()) continue;
      reachedInRun.Add("achievements", run);
      if (BuyGoods()) reachedInRun.Add("goods", run);
    }

    std::string story = Format("player {0}: {1} clears in {2} runs;", seed, clears, run);
    for (const auto& [goal, inRun] : reachedInRun) story += Format(" {0} {1}", goal, inRun);
    if (asked) std::puts(story.c_str());
    // A goal never reached reads as 999 and so breaks its limit.
    for (const auto& [goal, within] : {std::pair{"physical", kFirstClearWithin},
                                       {"ClearAdventure", kFirstClearWithin},
                                       {"achievements", kAllAchievementsWithin},
                                       {"goods", kAllGoodsWithin}})
      EXPECT_LE(reachedInRun.Get(goal, 999), within) << goal << " of " << story;
    notes += player.notes;
  }

  // Taken over all players together: between 2.5 and 5.5 rounds pass.
  EXPECT_NEAR(double(notes.boss.bossRounds) / notes.boss.bosses, kBossRounds, 1.5);
  EXPECT_EQ(notes.easyTrials.size(), std::size(kPrimaryKeys));
  // More than half must be cleared: 3 of 5 is enough, 2 of 4 is not.
  for (const auto& [type, tries] : notes.easyTrials)
    EXPECT_GT(2 * tries.cleared, tries.count) << SlimeTrialSystem::GetTrialName(type) << ", after the first clear";
}

}  // namespace
}  // namespace sixfold
