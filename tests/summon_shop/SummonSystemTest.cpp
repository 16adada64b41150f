/*
 * Pulls from the summon pools and checks prices, guarantees, rates, the daily free pull and the
 * order of the pools. Most tests copy a pool from the configuration, change the copy and set the
 * player's balance, counters or flags before they pull. The draws come from one stream per pool
 * that is kept with the player, so a test can foresee them, fix them or load them back. The tests
 * about days need a network time to be fetched and some frames to pass.
 */
#include "summon_shop/SummonSystem.h"

#include <gtest/gtest.h>

#include <map>

#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/SaveManager.h"
#include "data/configs/ConfigTables.h"
#include "engine/platform/TemporaryData.h"
#include "support/TestGame.h"
#include "support/TestTime.h"

namespace sixfold {
namespace {

class Summons : public testing::Test {
 protected:
  Summons() {
    Player().highestClearedLevel = 30;
    Player().crystal = Player().chaosCrystal = 1'000'000'000;
  }
  // Returns a copy, so a test can change its pool without touching the configuration.
  static SummonPoolConfig Pool(std::string_view id) { return *ConfigManager::GetSummonPoolConfig(id); }
  static const CharacterConfig* Who(std::string_view id) { return &ConfigManager::GetCharacterConfig(id); }
  // A refused pull has no results, and at(0) then throws and fails the test.
  static SummonResult One(const SummonPoolConfig& pool) { return SummonSystem::TrySummon(&pool, 1).Results.at(0); }
  static std::string Ids(const SummonBatch& batch) {
    std::string ids;
    for (const SummonResult& result : batch.Results) ids += result.CharacterId + " ";
    return ids;
  }
  // Doesn't wait for the answer, so the caller has to let frames run before the time is known.
  static void FetchTime() { NetworkTimeService::GetUnixTimeAsync(); }
  TemporaryData data;
  TestGame game{TestGame::Start::Empty};
};

TEST_F(Summons, ARefusalNamesItsReasonAndChangesNothing) {
  const struct {
    void (*change)(SummonPoolConfig&);
    int count;
    const char *directed, *reason;
  } cases[] = {
      {[](SummonPoolConfig& pool) { pool.humanPool = {"", "Nobody"}; }, 10, "", "卡池尚未配置"},
      {[](SummonPoolConfig&) {}, 0, "", "卡池尚未配置"},
      {[](SummonPoolConfig& pool) { pool.unlockClearedLevel = 31; }, 10, "", "该卡池尚未解锁"},
      {[](SummonPoolConfig& pool) { pool.requiresTimedActivation = true; }, 10, "", "该卡池尚未解锁"},
      {[](SummonPoolConfig& pool) { pool.directedEnabled = false; }, 10, "Jeanne", "该卡池未开放定向招募"},
      {[](SummonPoolConfig&) {}, 10, "Seravine", "该角色不在当前卡池中"},
      {[](SummonPoolConfig& pool) { pool.costSingle = 0; }, 1, "", "该卡池未开放单抽"},
      {[](SummonPoolConfig&) {}, 10, "", "混沌水晶不足"},
      {[](SummonPoolConfig& pool) { pool.useChaosCrystal = false; }, 5, "", "水晶不足"},
  };
  // One short of 475, the reduced price of the first ten, so even the cheapest ten can't be paid.
  Player().crystal = Player().chaosCrystal = 474;
  for (const auto& one : cases) {
    SummonPoolConfig pool = Pool("Astral");
    one.change(pool);
    const SummonBatch batch =
        SummonSystem::TrySummon(&pool, one.count, ConfigManager::FindCharacterConfig(one.directed));
    EXPECT_FALSE(batch.Success);
    EXPECT_EQ(batch.FailReason, one.reason);
  }
  EXPECT_EQ(SummonSystem::TrySummon(nullptr, 1).FailReason, "卡池尚未配置");
  EXPECT_EQ(Player().crystal + Player().chaosCrystal, 2 * 474);
  // A refusal must not use up the first ten either.
  EXPECT_FALSE(Player().IsSummonFirstTenUsed("Astral") || Player().AstralFirstTenDone());
}

TEST_F(Summons, TheFirstTavernSingleIsTheFairyWithoutADraw) {
  const SummonPoolConfig pool = Pool("Human");
  // Enough for exactly two singles at 100.
  Player().crystal = 200;
  EXPECT_EQ(One(pool).CharacterId, "Fairy");
  // The stream has no state yet, which shows that nothing was drawn for the Fairy.
  EXPECT_FALSE(Player().rngStates.Contains("Summon:Human"));
  EXPECT_EQ(One(pool).Race, Race::Human);
  EXPECT_EQ(Player().Crystal(), 0);
}

TEST_F(Summons, TheFirstChaosTenIsHalfPriceAndEndsWithItsOnlyChaosBeing) {
  SummonPoolConfig pool = Pool("Astral");
  // With a rate of 1 each free draw would be a chaos being, so the nine humans below come from the
  // rule of the first ten.
  pool.chaosRate = 1;
  // Half the price for the first ten and the full price for the second, which leaves 0.
  Player().chaosCrystal = 475 + 950;
  const SummonBatch first = SummonSystem::TrySummonTen(&pool);
  for (size_t i = 0; i < 10; ++i) EXPECT_EQ(first.Results.at(i).Race, i == 9 ? Race::Chaos : Race::Human);
  EXPECT_EQ(Player().GetSummonPity("Astral"), 0);
  EXPECT_EQ(SummonSystem::TrySummonTen(&pool).Results.at(0).Race, Race::Chaos);
  EXPECT_EQ(Player().ChaosCrystal(), 0);
}

TEST_F(Summons, ADirectedTenKeepsTheDiscountAndTurnsCopiesIntoShadowsThenEssence) {
  SummonPoolConfig pool = Pool("Astral");
  pool.chaosRate = 1;
  // The first ten counts as done, so its nine humans don't get in the way of the directed pull.
  Player().SetAstralFirstTenDone(true);
  Player().chaosCrystal = 1200;
  const std::vector<SummonResult> results = SummonSystem::TrySummonTen(&pool, Who("Jeanne")).Results;
  ASSERT_EQ(results.size(), 10u);
  for (const SummonResult& result : results) EXPECT_EQ(result.CharacterId, "Jeanne");
  EXPECT_EQ(results[0].Outcome, AcquireOutcome::Acquired);
  // The first copy is the character, the next six become shadows, and from the eighth on it is a
  // plain duplicate.
  EXPECT_EQ(results[6].ShadowCount, 6);
  EXPECT_EQ(results[7].Outcome, AcquireOutcome::DuplicateChaos);
  EXPECT_EQ(Player().ChaosCrystal(), 0);
  // The directed ten was paid in full with 1200, so the discount is still open.
  EXPECT_TRUE(SummonSystem::GetTenCost(&pool).FirstDiscount);
}

TEST_F(Summons, PityDecidesWithoutADraw) {
  const SummonPoolConfig pool = Pool("Astral");
  // At 29 the next pull is the thirtieth and is chaos for certain, so one draw picks the
  // character. At 28 the rate has to be drawn as well, which makes two.
  for (const auto [counter, draws] : {std::pair(29, 1), std::pair(28, 2)}) {
    Player().SetSummonPity("Astral", counter);
    Player().GetRng("Summon:Astral").Next();
    RngStates expected = Player().rngStates;
    // Writes the advanced state back into expected, which is compared with the player's stream
    // after the real pull.
    for (int i = 0; i < draws; ++i) CommittedRng(expected, "Summon:Astral").Next();
    One(pool);
    EXPECT_EQ(Player().rngStates.Get("Summon:Astral"), expected.Get("Summon:Astral"));
  }
}

TEST_F(Summons, WithoutGuaranteesTheRatesAreTheNominalOnes) {
  SummonPoolConfig pool = Pool("Astral");
  // Turns the pity off, which would otherwise raise the share of chaos beings above 5 percent.
  pool.pityCount = 0;
  Player().rngStates["Summon:Astral"] = 12345;
  std::map<std::string, int> pulled;
  for (const SummonResult& result : SummonSystem::TrySummon(&pool, 100'000).Results) ++pulled[result.CharacterId];
  // 16 humans share 95 percent, about 5938 each, and 8 chaos beings share 5 percent, 625 each.
  // Both tolerances are about four standard deviations.
  for (const auto& human : pool.humanPool) EXPECT_NEAR(pulled[human.Id()], 95'000 / 16., 300);
  for (const auto& chaos : pool.chaosPool) EXPECT_NEAR(pulled[chaos.Id()], 5'000 / 8., 100);
}

TEST_F(Summons, PityAndTheFeaturedGuaranteesNeverFail) {
  const SummonPoolConfig pool = Pool("Phoenix");
  Player().rngStates["Summon:Phoenix"] = 12345;
  int dry = 0, chaos = 0, misses = 0;
  // True from the start, because the first chaos being has to be the featured one, as has the one
  // after each miss.
  bool upIsDue = true;
  for (const SummonResult& result : SummonSystem::TrySummon(&pool, 100'000).Results) {
    ASSERT_LE(++dry, 30);
    if (result.Race != Race::Chaos) continue;
    const bool isUp = result.CharacterId == "PhoenixWarrior";
    ASSERT_TRUE(isUp || !upIsDue);
    upIsDue = !isUp;
    misses += !isUp;
    dry = 0;
    ++chaos;
  }
  // 0.95^30 is about 0.215, so a chaos being comes every 15.7 pulls on average, or 6366 times in
  // 100000.
  EXPECT_NEAR(chaos, 6366, 250);  // one in (1 - 0.95^30) / 0.05
  // With an even chance after a hit and none after a miss, a third of the chaos beings are misses.
  EXPECT_NEAR(misses, chaos / 3, 150);
}

TEST_F(Summons, AFeaturedCharacterAloneSetsNoFlags) {
  SummonPoolConfig pool = Pool("Phoenix");
  pool.chaosRate = 1;
  // With the rest of the chaos pool gone there is nothing to choose between, so the guarantee
  // isn't used up.
  pool.chaosPool.clear();
  EXPECT_EQ(Ids(SummonSystem::TrySummon(&pool, 2)), "PhoenixWarrior PhoenixWarrior ");
  EXPECT_FALSE(Player().IsSummonUpFirstChaosDone("Phoenix"));
}

TEST_F(Summons, LoadingTheSaveDoesNotRollAgain) {
  const SummonPoolConfig pool = Pool("Astral");
  SummonSystem::TrySummonTen(&pool);
  // This frame has to come before the second ten, so that the save to be loaded holds the state
  // after the first.
  game.Frame();
  const std::string next = Ids(SummonSystem::TrySummonTen(&pool));
  ASSERT_TRUE(SaveManager::Load());
  EXPECT_EQ(Ids(SummonSystem::TrySummonTen(&pool)), next);
}

TEST_F(Summons, AllPoolsShareOneFreePullADay) {
  const SummonPoolConfig tavern = Pool("Human");
  SummonPoolConfig other = Pool("Astral");
  // This pool offers no free pull of its own. The flag is set on the copy below, so that the later
  // refusal is about the shared daily count.
  EXPECT_EQ(SummonSystem::TryFreeSummon(&other).FailReason, "该卡池未开放免费单抽");
  other.dailyFreeSummon = true;
  // Without a network time the free pull is refused even in the tavern.
  EXPECT_EQ(SummonSystem::TryFreeSummon(&tavern).FailReason, "免费单抽需联网校时，请检查网络");
  TestTime time;
  FetchTime();
  ASSERT_TRUE(game.WaitFor([&] { return SummonSystem::HasFreeSummonAvailable(&tavern); }));
  EXPECT_EQ(Ids(SummonSystem::TryFreeSummon(&tavern)), "Fairy ");
  EXPECT_EQ(SummonSystem::TryFreeSummon(&other).FailReason, "今日免费次数已用完");
  time.AddDays(1);
  FetchTime();
  EXPECT_TRUE(game.WaitFor([&] { return SummonSystem::HasFreeSummonAvailable(&other); }));
}

TEST_F(Summons, TheLimitedPoolComesFirstUntilItExpires) {
  TestTime time;
  const auto firstPage = [&] {
    FetchTime();
    // Lets the fetched time arrive before the pools are asked for.
    game.Run(0.1);
    return SummonSystem::GetUnlockedChaosPools().at(0)->poolId;
  };
  EXPECT_EQ(SummonSystem::ActivateSeravinePool(0), 0);
  EXPECT_EQ(firstPage(), "Serpent");
  EXPECT_EQ(SummonSystem::ActivateSeravinePool(time.Now()), 7);
  // A second activation adds 7 days to the first instead of starting over, hence 14.
  EXPECT_EQ(SummonSystem::ActivateSeravinePool(time.Now()), 14);
  EXPECT_EQ(firstPage(), "SeravineLimited");
  // One day past the 14.
  time.AddDays(15);
  EXPECT_EQ(firstPage(), "Serpent");

  Player().SetAdventureState(7, 0, 0);
  EXPECT_EQ(firstPage(), "SeravineLimited") << "no promotion is left that could open it again";
  // Forgets the time, and the pool still comes first, so from here on it no longer depends on the
  // clock.
  NetworkTimeService::Forget();
  EXPECT_EQ(SummonSystem::GetUnlockedChaosPools().at(0)->poolId, "SeravineLimited");
}

}  // namespace
}  // namespace sixfold
