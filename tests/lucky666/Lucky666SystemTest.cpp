/*
 * Exercises the slot machine through its static system functions and checks the player data they
 * change. The fixture starts with the first spin done, today's free spin used and plenty of gold,
 * so a spin costs gold unless a test resets those. The Spin helper rigs the outcome first, while
 * the statistical tests draw many times from a fixed seed and allow a tolerance. Days are plain
 * numbers passed to each call, so a test reaches tomorrow by adding one.
 */
#include "lucky666/Lucky666System.h"

#include <gtest/gtest.h>

#include <numeric>

#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/configs/Lucky666Config.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Sprite.h"
#include "engine/platform/Random.h"
#include "lucky666/ReelSymbols.h"
#include "support/RiggedSlot.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

constexpr int kToday = 20000, kDraws = 100000;

class Lucky666Test : public testing::Test {
 protected:
  Lucky666Test() {
    player.SetLucky666FirstSpinDone(true);
    player.SetLucky666FreeDay(kToday);
    player.gold = 10000000;
  }
  // The rigging must come before the spin that it decides. A refused spin has no value, so value()
  // throws and the test fails there.
  Lucky666SpinResult Spin(const std::string& symbolId, int stake = 0) {
    RigSlot(symbolId, stake);
    return Lucky666System::Spin(stake, kToday).value();
  }

  TestGame game{TestGame::Start::Empty};
  // The comma runs InitData before the reference is taken. `game` is declared above so that it
  // exists by then.
  PlayerData& player = (DataManager::InitData(), DataManager::GetPlayerData());
  const Lucky666Config& config = *ConfigManager::GetLucky666Config();
};

// The first row's weights add up to 100000. A clover multiplies the others by 1.4, as from 16000
// to 22400, and takes one symbol out; the cooldown takes out the last.
TEST_F(Lucky666Test, SymbolsComeAsOftenAsTheirWeightsSay) {
  const struct {
    int stake;
    bool clover, cooling;
    std::array<double, 8> weights;  // a miss, then the symbols
  } cases[] = {{0, false, false, {71420, 4000, 16000, 2050, 4000, 1500, 1000, 30}},
               {2, false, false, {71420, 4000, 16000, 2050, 4000, 1500, 1000, 10}},
               {1, true, false, {71420, 0, 22400, 2870, 5600, 2100, 1400, 28}},
               {0, true, true, {71420, 0, 22400, 2870, 5600, 2100, 1400, 0}}};
  player.rngStates.Set("Lucky666", 666);
  CommittedRng rng = player.GetRng("Lucky666");
  for (const auto& [stake, clover, cooling, weights] : cases) {
    std::array<int, 8> seen{};
    // DrawSymbolIndex gives -1 for a miss, so adding one puts misses at index 0.
    for (int i = 0; i < kDraws; ++i)
      ++seen.at(size_t(1 + Lucky666System::DrawSymbolIndex(config, stake, clover, cooling, rng)));
    const double total = std::reduce(weights.begin(), weights.end());
    for (size_t i = 0; i < seen.size(); ++i) {
      const double chance = weights[i] / total;
      // Four standard deviations of a binomial count: for a weight of 30 that is 30 give or take
      // 22. A weight of 0 leaves no tolerance, so such a symbol must not come once.
      EXPECT_NEAR(seen[i], kDraws * chance, 4 * std::sqrt(kDraws * chance * (1 - chance))) << stake << " " << i;
    }
  }
}

TEST_F(Lucky666Test, TheReelsShowWhatWasPaidAndNeverThreeOfAKindForAMiss) {
  for (const Lucky666Symbol& symbol : config.symbols) {
    const std::string& id = symbol.symbolId;
    EXPECT_EQ(ReelSymbols::BuildFinalSymbols(config, Spin(id)), (ReelSymbols::Line{id, id, id}));
    EXPECT_TRUE(Assets::Load<Sprite>(ReelSymbols::SymbolSpritePath(id)));
  }
  Random::Seed(1);
  int pairs = 0, sixPairs = 0;
  for (int i = 0; i < kDraws; ++i) {
    const ReelSymbols::Line line = ReelSymbols::BuildFinalSymbols(config, {});
    if (line[0] != line[1]) continue;
    ASSERT_NE(line[1], line[2]);
    ++pairs;
    sixPairs += line[0] == "Icon_Six";
  }
  // A fifth of the misses are made near misses, and the rest pair up by chance once in seven:
  // about 31429 of 100000.
  EXPECT_NEAR(pairs, kDraws * (0.2 + 0.8 / 7), 600);  // near misses, and pairs by chance
  // A near miss shows the six with a twentieth of an even share, 0.2 / 7 * 0.05, and chance adds
  // 0.8 / 49, together about 1776.
  EXPECT_NEAR(sixPairs, kDraws * (0.2 / 7 * 0.05 + 0.8 / 49), 170);
}

TEST_F(Lucky666Test, TheFirstSpinIsFreeFixedAndAtTheLowestStake) {
  player.SetLucky666FirstSpinDone(false);
  player.SetLucky666FreeDay(0);
  player.gold = 0;
  player.rngStates.Set("Lucky666", 5);
  // Stake 2 is asked for with no gold at all, yet the spin goes through and pays the 66 of the
  // lowest stake. The unchanged generator state shows that nothing was drawn.
  const Lucky666SpinResult result = Lucky666System::Spin(2, kToday).value();
  EXPECT_TRUE(result.WasFree);
  EXPECT_EQ(player.chaosCrystal, 66);
  EXPECT_EQ(player.rngStates.Get("Lucky666"), 5u);
  EXPECT_EQ(Lucky666System::GetDayStat(kToday), (Lucky666System::DayStat{0, 5, 66}));
  // The day before is refused as well, so setting the clock back gives no second free spin.
  EXPECT_FALSE(Lucky666System::IsFreeAvailable(kToday) || Lucky666System::IsFreeAvailable(kToday - 1));
  EXPECT_TRUE(Lucky666System::IsFreeAvailable(kToday + 1));
  EXPECT_EQ(Lucky666System::GetDayStat(kToday + 1), Lucky666System::DayStat());
}

TEST_F(Lucky666Test, CardsLowerTheCostAndASpinNeedsAllOfIt) {
  player.SetMonthlyCardLifetime(true);
  player.SetMonthlyCardExpiryDay(2, kToday + 5);
  EXPECT_EQ(Lucky666System::GetCost(1, kToday), 80000);
  // By then the second card has run out, and a stake as high as 7 is still given a price.
  EXPECT_EQ(Lucky666System::GetCost(7, kToday + 9), 9000);
  // One gold short of the 80000: the refused spin must leave the clover in place. With one more
  // the spin goes through and empties the purse.
  player.gold = 79999;
  player.SetLucky666CloverActive(true);
  EXPECT_FALSE(Lucky666System::Spin(1, kToday));
  EXPECT_TRUE(player.Lucky666CloverActive());
  ++player.gold;
  EXPECT_TRUE(Spin("", 1).Loot.empty());
  EXPECT_EQ(player.gold, 0);
  EXPECT_EQ(Lucky666System::GetDayStat(kToday), (Lucky666System::DayStat{80000, -1, 0}));
}

TEST_F(Lucky666Test, WinsScaleWithTheStakeAndMoveTheMood) {
  // Gold gains are net of the 100000 that stake 1 costs; prizes in other currencies show in full.
  const struct {
    const char* symbol;
    int PlayerData::* balance;
    int gain, score;
  } cases[] = {{"Item_Gold", &PlayerData::gold, 200000 - 100000, 2},
               {"Icon_GoldBag", &PlayerData::gold, 1000000 - 100000, 4},
               {"Item_Crystal", &PlayerData::crystal, 1000, 4},
               {"Item_ChaosCrystal", &PlayerData::chaosCrystal, 660, 5},
               {"Icon_Six", &PlayerData::chaosCrystal, 6666, 10}};
  for (const auto& [symbol, balance, gain, score] : cases) {
    const int before = player.*balance, scoreBefore = Lucky666System::GetDayStat(kToday).Score;
    EXPECT_EQ(Spin(symbol, 1).Loot.size(), 1u);
    EXPECT_EQ(player.*balance - before, gain) << symbol;
    EXPECT_EQ(Lucky666System::GetDayStat(kToday).Score - scoreBefore, score) << symbol;
  }
  // The crystals won above have locked today, while tomorrow is open again. The six's cooldown
  // runs longer, through the sixth day after the win.
  EXPECT_FALSE(Lucky666System::Spin(0, kToday));
  EXPECT_TRUE(Lucky666System::IsSixJackpotCoolingDown(kToday + 6));
  EXPECT_FALSE(Lucky666System::IsSixJackpotCoolingDown(kToday + 7));
  EXPECT_TRUE(Lucky666System::Spin(0, kToday + 1));
}

// The spin after the clover uses it up even when it wins nothing.
TEST_F(Lucky666Test, ACloverLastsForOneSpin) {
  EXPECT_TRUE(Spin("Icon_Clover").IsClover);
  EXPECT_TRUE(Spin("").CloverWasActive);
  EXPECT_FALSE(Spin("").CloverWasActive);
}

TEST_F(Lucky666Test, TheDayLocksAtItsLimitOfChaosCrystals) {
  // Each win at the lowest stake adds 66: 534 becomes 600, which is still open, then 666, which
  // locks the day and shows as background state 4.
  player.SetLucky666DayStat(kToday, 0, 0, 534);
  Spin("Item_ChaosCrystal");
  EXPECT_FALSE(Lucky666System::IsLockedToday(kToday));
  Spin("Item_ChaosCrystal");
  EXPECT_EQ(Lucky666System::GetBackgroundState(kToday), 4);
  Lucky666System::ResetTodayForDebug(kToday);
  EXPECT_TRUE(Lucky666System::IsFreeAvailable(kToday));
}

TEST_F(Lucky666Test, TheScoreSetsTheMood) {
  const std::pair<int, int> cases[] = {{-9, -3}, {-7, -2}, {-3, -1}, {-2, 0}, {2, 0}, {3, 1}, {8, 2}, {40, 3}};
  for (const auto& [score, state] : cases) {
    player.SetLucky666DayStat(kToday, 0, score, 0);
    EXPECT_EQ(Lucky666System::GetBackgroundState(kToday), state) << score;
  }
}

TEST_F(Lucky666Test, APackGrantsEachOfItsItemsTimesTheStake) {
  player.rngStates.Set("Lucky666", 1);
  CommittedRng rng = player.GetRng("Lucky666");
  Lucky666SpinResult result;
  // Seven kinds share 7000 grants, so each should come about 1000 times; 120 is some four standard
  // deviations. The counts are divided by the stake of 10, and the cores by 30, as they come in
  // threes.
  for (int i = 0; i < 7000; ++i) Lucky666System::GrantPackItem(config, player, 10, result, rng);
  std::vector<int> picks{player.sweepTicket / 10, player.idleTicket / 10, player.GetWarehouseCount("Torch") / 10,
                         player.GetWarehouseCount("RevealScroll") / 10};
  for (const CoreType core : {CoreType::CrimsonEye, CoreType::HardShell, CoreType::LightFeather})
    picks.push_back(player.GetBossCoreCount(core) / 30);
  for (const int count : picks) EXPECT_NEAR(count, 1000, 120);
  EXPECT_EQ(result.Loot.size(), 7000u);
}

}  // namespace
}  // namespace sixfold
