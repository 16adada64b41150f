/*
 * Exercises the bounty board: how tasks are rolled, how progress is counted, what a claim takes
 * and pays, and when the board may be replaced. Most tests put hand-written slots on the player,
 * call the static BountySystem and then read the player's slots, gems or currencies back. Refusals
 * are compared as exact UI strings, and an empty string means success. Several later tests run on
 * the configuration that ConfigManager has loaded, so a change to the game's data can fail them as
 * well as a change to the rules.
 */
#include <set>

#include "battle/ExpSystem.h"
#include "challenges/BountySystem.h"
#include "challenges/ChallengeTest.h"
#include "data/ConfigManager.h"
#include "data/configs/BountyConfig.h"
#include "data/configs/LevelConfig.h"
#include "engine/platform/Random.h"

namespace sixfold {
namespace {

using testing::ElementsAre;

struct BountyTest : ChallengeTest {
  // The generator lives outside the fixture, so it is seeded again before each test. The samples
  // and counts below then do not depend on which tests ran earlier.
  BountyTest() { BountySystem::Rng().Seed(7); }
  // The task in slot 0, beside two hunts that nothing counts for.
  BountySlotSave& Post(const BountySlotSave& task) {
    const BountySlotSave other{.requiredCount = 1, .huntEnemyId = "Hydra"};
    // The 0 is the rank that the board belongs to. A player whose adventureRank is then raised to
    // 1 holds an outdated board, which the promotion test relies on.
    player.SetBountySlots({task, other, other}, 0);
    // This is the slot inside the player, not the argument, so a test sees progress that is
    // written later. Once the board is replaced, the reference no longer stands for the posted
    // task.
    return player.bountySlots[0];
  }
  // Returns the refusal, or an empty string when the claim was paid. TryClaim has two outputs, and
  // the check demands that exactly one is set: a reward without an error, or an error without a
  // reward.
  std::string Claim(int index = 0) {
    std::string error;
    const bool paid = BountySystem::TryClaim(index, error).has_value();
    EXPECT_EQ(paid, error.empty());
    return error;
  }
};

TEST_F(BountyTest, KillsCountForEveryHuntThatTheyMatch) {
  player.SetBountySlots({{.requiredCount = 2, .huntEnemyId = "Wolf"},
                         {.requiredCount = 3, .huntAnyBoss = true},
                         {.requiredCount = 2, .huntEnemyId = "DemonGodTrial"}},
                        0);
  // One report feeds all three slots. Slot 0 stops at 2 although three wolves fall. The boss hunt
  // gains just 1 from the whole list: DemonGodTrial is a boss by its record and also feeds slot 2,
  // while BloodyWolf without the boss look adds nothing. The empty and the unknown id must pass
  // without a match.
  BountySystem::ReportKills({{"Wolf"}, {""}, {"Wolf"}, {"Wolf"}, {"DemonGodTrial"}, {"Nobody"}, {"BloodyWolf"}});
  EXPECT_EQ(BountySystem::GetProgressText(player.bountySlots[0]), "2/2");
  EXPECT_EQ(player.bountySlots[0].progress, 2);
  EXPECT_EQ(BountySystem::GetProgressText(player.bountySlots[1]), "1/3");
  EXPECT_EQ(BountySystem::GetProgressText(player.bountySlots[2]), "1/2");
  EXPECT_EQ(Claim(1), "委托尚未达成");
  BountySystem::ReportKills({{.EnemyId = "DemonGodTrial", .HasBossLook = true}});
  EXPECT_EQ(player.bountySlots[1].progress, 2) << "a boss by its record and by its look counts once";
  // BloodyWolf now counts through its look alone, which brings the boss hunt from 2 to 3.
  BountySystem::ReportKills({{.EnemyId = "BloodyWolf", .HasBossLook = true}});
  EXPECT_EQ(player.bountySlots[1].progress, 3);
  EXPECT_EQ(Claim(0), "");
  // A paid slot is closed, and an index behind the three slots gets the same refusal instead of an
  // access out of range.
  EXPECT_EQ(Claim(0), "该委托当前不可操作");
  EXPECT_EQ(Claim(3), "该委托当前不可操作");
}

TEST_F(BountyTest, ItemsComeFromTheWarehouseFirstAndAllOrNothing) {
  Post({.taskType = BountyTaskType::Collect, .requiredCount = 3, .collectItemId = "HpPotionS"});
  player.warehouse.Clear();
  player.backpack.Clear();
  // One in each store makes 2 of the 3 needed. The refused claim must leave both where they are,
  // or the counts at the end come out too low.
  player.AddToWarehouse("HpPotionS", 1);
  player.TryAddToBackpack("HpPotionS", 1);
  EXPECT_EQ(Claim(), "委托尚未达成");
  // Now 1 + 3 are owned. The warehouse gives its 1 and the backpack the missing 2, which leaves 0
  // and 1. Taking from the backpack first would leave 1 and 0.
  player.TryAddToBackpack("HpPotionS", 2);
  EXPECT_EQ(Claim(), "");
  EXPECT_EQ(std::pair(player.GetWarehouseCount("HpPotionS"), player.GetBackpackCount("HpPotionS")), std::pair(0, 1));
}

TEST_F(BountyTest, TheWeakestFreeGemsAreHandedIn) {
  const BountySlotSave& task = Post({.taskType = BountyTaskType::Collect,
                                     .requiredCount = 2,
                                     .collectType = BountyCollectType::SoulGem,
                                     .collectGemStars = 2});
  // The five gems that must survive get names. The two that are given without a name further down
  // are the ones handed in.
  const SoulGemPtr worn = WearGem(*player.AddServant("InternMage", 5), {.star = 2}), locked = GiveGem({.star = 2}),
                   tooLow = GiveGem({.star = 1}), raised = GiveGem({.star = 3}), best = GiveGem({.star = 4});
  locked->Locked = true;
  raised->Level = 4;
  GiveGem({.star = 3});
  GiveGem({.star = 2})->Level = 9;
  // The four are raised, best and the two unnamed gems. The worn and the locked gem are not free,
  // and tooLow has 1 star where the task asks for at least 2.
  EXPECT_EQ(BountySystem::GetCollectOwned(task), 4);
  // Stars are compared before levels. The free 2-star gem goes first although its level is 9; of
  // the two 3-star gems, the one without level 4 follows.
  EXPECT_EQ(Claim(), "");
  EXPECT_THAT(player.soulGems, ElementsAre(worn, locked, tooLow, raised, best));
}

TEST_F(BountyTest, AnUpgradedGemIsHandedInLast) {
  Post({.taskType = BountyTaskType::Collect, .requiredCount = 2, .collectType = BountyCollectType::SoulGem});
  const SoulGemPtr upgraded = GiveGem();
  // A high level alone does not hold a gem back, as the level 9 gem of the test above shows. The
  // state set here, with 150 as its last number, makes this gem go after both 3-star gems.
  upgraded->SetLevelState(1, 0, 150);
  GiveGems(2, {.star = 3});
  EXPECT_EQ(Claim(), "");
  EXPECT_THAT(player.soulGems, ElementsAre(upgraded));
}

TEST_F(BountyTest, SpecialGoodsArePaidBesideTheCrystals) {
  // Pairs each kind of goods with a reader of the place where it must arrive; the readers run
  // after the claim. For the crystal kind, 15 - 15 + 2 gives the expected 2 exactly when the
  // special part has added nothing to the 15 crystals.
  const std::pair<ChaosGoodsType, std::function<int()>> kinds[] = {
      {ChaosGoodsType::SweepTicket, [&] { return player.sweepTicket; }},
      {ChaosGoodsType::IdleTicket, [&] { return player.idleTicket; }},
      {ChaosGoodsType::Item, [&] { return player.GetWarehouseCount("Torch"); }},
      {ChaosGoodsType::BossCore, [&] { return player.GetBossCoreCount(CoreType::HardShell); }},
      {ChaosGoodsType::Crystal, [&] { return player.crystal - 15 + 2; }}};  // pays nothing more
  for (const auto& [type, owned] : kinds) {
    // Crystals are paid in each round and would add up. The other goods are paid in one round
    // each, so their counts need no reset.
    player.crystal = 0;
    Post({.rewardType = BountyRewardType::Special,
          .rewardCrystal = 15,
          .specialGoodsType = type,
          .specialItemId = "Torch",
          .specialCoreType = CoreType::HardShell,
          .specialCount = 2});
    EXPECT_EQ(Claim(), "");
    EXPECT_EQ(std::pair(player.crystal, owned()), std::pair(15, 2)) << ToName(type);
  }
}

TEST_F(BountyTest, APendingChallengeHoldsTheBoard) {
  const BountySlotSave& task =
      Post({.taskType = BountyTaskType::Challenge, .challengeEnemyIds = {"Wolf"}, .challengeLevels = {1}});
  player.SetArenaPendingChallenge(0);
  EXPECT_EQ(BountySystem::TryStartChallenge(0), "有正在进行的挑战");
  // -1 means that no challenge is pending. Slot 1 is then refused for another reason: it holds a
  // hunt, which has no fight to start.
  player.SetArenaPendingChallenge(-1);
  EXPECT_EQ(BountySystem::TryStartChallenge(1), "该委托当前不可操作");
  // The loss comes first, because a lost challenge may be started again while a won one may not,
  // as the last line checks.
  for (const bool win : {false, true}) {
    EXPECT_EQ(BountySystem::TryStartChallenge(0), "");
    EXPECT_EQ(BountySystem::TryRefresh(), "有正在进行的挑战");
    // The higher rank makes the board outdated in the middle of the fight. Reading the slots must
    // still not replace it, or SettleChallenge would meet a different task from the one that was
    // started.
    player.adventureRank = 1;
    EXPECT_EQ(BountySystem::GetSlots()[0].challengeEnemyIds, std::vector<std::string>{"Wolf"});
    BountySystem::SettleChallenge(win);
    EXPECT_EQ(BountySystem::IsAchieved(task), win);
  }
  EXPECT_EQ(BountySystem::TryStartChallenge(0), "该委托当前不可操作");
}

TEST_F(BountyTest, APromotionLeavesTheBoardUntilFinishedFightsAreClaimed) {
  player.AddToWarehouse("Torch", 1);
  // The bool tells whether the board must stay. Finished hunts and won challenges hold it, since
  // their progress would be lost with the slot. An achieved collection does not, because the items
  // remain with the player.
  const std::pair<BountySlotSave, bool> cases[] = {
      {{.progress = 1, .huntEnemyId = "Wolf"}, true},
      {{.progress = 0, .huntEnemyId = "Wolf"}, false},
      {{.taskType = BountyTaskType::Challenge, .challengeDone = true}, true},
      {{.taskType = BountyTaskType::Challenge}, false},
      {{.taskType = BountyTaskType::Collect, .collectItemId = "Torch"}, false}};  // the torch stays
  player.adventureRank = 1;
  for (const auto& [task, holds] : cases) {
    // The count is set on the slot that is on the board, not on the table's entry. With 1
    // required, progress 1 is finished and progress 0 is not.
    Post(task).requiredCount = 1;
    // EnsureFresh returns true when it has replaced the board, so its result must be the opposite
    // of holds.
    EXPECT_NE(BountySystem::EnsureFresh(), holds) << BountySystem::GetConditionDesc(task);
    if (!holds) continue;
    EXPECT_EQ(Claim(), "");
    EXPECT_TRUE(BountySystem::EnsureFresh());
    EXPECT_EQ(player.bountyGeneratedRank, 1);
  }
}

TEST_F(BountyTest, AChallengeNeedsSomebodyInFront) {
  Post({.taskType = BountyTaskType::Challenge, .challengeEnemyIds = {"Wolf"}, .challengeLevels = {1}});
  explore.InitTeam({});
  // Slots below FrontCount are the front row, so this index is the first one behind it. The
  // exploration team thus has a member, but nobody in front.
  explore.AssignSlot(ExploreData::FrontCount, player.servants[0]->UID());
  // Field fills whichever formation is active, here the arena's, from slot 0 on. A check that
  // looked at the active formation would find somebody in front and let the challenge start.
  explore.SwitchFormation(FormationKey::ArenaHuman);
  Field({"InternMage"});  // only the exploration team counts
  EXPECT_EQ(BountySystem::TryStartChallenge(0), "前排至少需要1名出战成员");
  EXPECT_EQ(player.bountyPendingChallenge, -1);
}

TEST_F(BountyTest, FreeRepostsNeedACardAndNetworkTimeAndReturnAtMidnight) {
  player.SetMonthlyCardLifetime(true);
  // A paid repost costs 20, so 39 is enough for one and leaves 19. That is also the balance at the
  // end, which proves that the ten later reposts were free.
  player.crystal = 39;
  // The card alone gives nothing free here: the session has no network time yet, so this repost is
  // paid.
  EXPECT_EQ(BountySystem::TryRefresh(), "");
  EXPECT_EQ(BountySystem::TryRefresh(), "水晶不足");
  // One minute before midnight in UTC+8. The ten free reposts are used up on this day, and the
  // clock then moves 60 seconds into the next.
  TestTime time(TestTime::kNoon + 12 * 3600 - 60);
  FetchTime();
  for (int i = 0; i < 10; ++i) EXPECT_EQ(BountySystem::TryRefresh(), "");
  EXPECT_EQ(BountySystem::TryRefresh(), "水晶不足");
  time.Set(time.Now() + 60);
  FetchTime();
  EXPECT_EQ(BountySystem::GetFreeRefreshRemaining(), 10);
  EXPECT_EQ(player.crystal, 19);
}

TEST_F(BountyTest, RewardsGrowWithTheRankInSinglePrecision) {
  using enum BountyDifficulty;
  BountyConfig config;
  // One row with its default values serves both difficulties tried here.
  config.difficultyRewards.resize(1);
  // Gold at Low doubles from 500 at rank 0 to 1000 at rank 2, and a rare task at rank 1 pays 1500.
  // The amounts are compared exactly, so a change in rounding or precision can show up here.
  const struct {
    int rank;
    BountyDifficulty difficulty;
    bool rare;
    int gold, crystal;
  } cases[] = {
      {0, Low, false, 500, 15}, {2, Low, false, 1000, 20}, {1, Low, true, 1500, 34}, {0, High, false, 200, 40}};
  for (const auto& expected : cases)
    for (const bool paysGold : {true, false}) {
      // A weight of 1 against two zeros makes gold certain. In the other round all three weights
      // are 0, and RollReward must then fall back to crystals.
      config.goldWeight = paysGold;
      config.crystalWeight = config.specialWeight = 0;
      BountySlotSave slot{.difficulty = expected.difficulty, .rare = expected.rare};
      BountySystem::RollReward(config, slot, expected.rank);
      EXPECT_EQ(std::pair(slot.rewardGold, slot.rewardCrystal),
                paysGold ? std::pair(expected.gold, 0) : std::pair(0, expected.crystal));
    }

  // goldWeight is still 0 from the loop's last round, so the special reward is now the one kind
  // with any weight.
  config.specialWeight = 1;
  for (const BountyDifficulty difficulty : {Low, High})
    config.specialGoods.push_back({.difficulty = difficulty, .itemId = std::string(ToName(difficulty))});
  for (const BountyDifficulty difficulty : {Low, High}) {
    BountySlotSave slot{.difficulty = difficulty};
    BountySystem::RollReward(config, slot, 0);
    EXPECT_EQ(slot.specialItemId, ToName(difficulty));
  }
}

TEST_F(BountyTest, OddPoolsStillFillTheBoard) {
  // Each pool has a single entry, which must fill all three slots. A rareChance of 100 makes the
  // collections rare but not the wanted challenges. The enemy without an id is dropped, the Wolf's
  // level 0 becomes 1, and the required count of 0 becomes 1, as the text "1个火把" shows.
  const ConfigOverride pools({{"Assets/Configs/BountyConfigs/Test.json", R"({"rareChance": 100, "rankPools": [
      {"entries": [{"taskType": "Challenge", "isWanted": true, "challengeEnemies": [{}, {"enemyId": "Wolf", "level": 0}]}]},
      {"entries": [{"taskType": "Collect", "requiredCount": 0, "collectCandidates": [{"collectItemId": "Torch"}],
                    "flavors": [{"text": "{count}个{collect}"}]}]}]})"}});
  ASSERT_EQ(BountySystem::GetSlots().size(), 3);
  for (const BountySlotSave& slot : BountySystem::GetSlots()) {
    EXPECT_TRUE(slot.isWanted && !slot.rare && slot.rewardType == BountyRewardType::Special);
    EXPECT_THAT(slot.challengeLevels, ElementsAre(1));
  }
  player.adventureRank = 1;
  ASSERT_EQ(BountySystem::GetSlots().size(), 3);
  for (const BountySlotSave& slot : BountySystem::GetSlots()) EXPECT_TRUE(slot.rare && slot.flavorText == "1个火把");
  // There is no pool for this rank, which must give an empty board and not an access out of range.
  player.adventureRank = 2;
  EXPECT_TRUE(BountySystem::GetSlots().empty());
}

TEST_F(BountyTest, WhoeverIsHuntedLivesInALevelThatIsOpenWhenTheRankBegins) {
  constexpr int kOpenLevels[] = {1, 5, 13, 22, 41, 61, 81, 100};  // by rank; a promotion needs the level before
  const auto& pools = ConfigManager::GetBountyConfig()->rankPools;
  ASSERT_EQ(pools.size(), std::size(kOpenLevels));
  std::set<std::string> inhabitants;
  // level is not reset and inhabitants keeps growing, so no level is read twice: rank 0 reads
  // levels 0 and 1, rank 1 reads 2 to 5. A hunt may name an enemy from any level read so far.
  for (size_t rank = 0, level = 0; rank < pools.size(); ++rank) {
    for (; level <= size_t(kOpenLevels[rank]); ++level)
      for (const ExploreTileData& tile : ConfigManager::GetLevelConfig(ToText(level))->Map()->tiles)
        for (const EnemySpawn& enemy : tile.enemies) inhabitants.insert(enemy.enemyId);
    for (const BountyEntry& entry : pools[rank].entries)
      EXPECT_TRUE(entry.huntEnemyId.empty() || inhabitants.contains(entry.huntEnemyId)) << rank << entry.huntEnemyId;
  }
}

// Both shops count: some items are also sold for crystals.
TEST_F(BountyTest, ATaskPaysMoreThanTheShopsAskForItsItems) {
  const auto priceInCrystals = [](const std::string& itemId) {
    for (const ChaosShopEntry& goods : ConfigManager::GetChaosShopConfig()->goods)
      if (goods.useCrystal && goods.itemId == itemId) return goods.price;
    // An item that is not sold for crystals costs 0 here, so any positive reward passes for it.
    return 0;
  };
  const BountyConfig& config = *ConfigManager::GetBountyConfig();
  for (int rank = 0; rank < std::ssize(config.rankPools); ++rank)
    for (const BountyEntry& entry : config.rankPools[size_t(rank)].entries)
      for (int roll = 0; roll < 200; ++roll) {  // each target with each kind of reward
        const BountySlotSave slot = BountySystem::RollSlot(config, entry, rank);
        // The kind of task comes from the entry and not from the roll, so one roll is enough to
        // pass over the whole entry.
        if (slot.taskType != BountyTaskType::Collect || slot.collectType != BountyCollectType::Item) break;
        const int price = slot.rewardType == BountyRewardType::Gold
                              ? ConfigManager::FindItemConfig(slot.collectItemId)->price
                              : priceInCrystals(slot.collectItemId);
        // A gold reward leaves the crystals at 0 and the other way round, so the sum is the amount
        // in the currency of the price. Special goods are not counted: the crystals beside them
        // must already exceed the price.
        ASSERT_LT(price * slot.requiredCount, slot.rewardGold + slot.rewardCrystal) << rank << slot.flavorText;
      }
}

TEST_F(BountyTest, EveryRankRollsThreeDifferentTasksAndOneBoardInTenIsWanted) {
  int wanted = 0;
  for (int board = 0; board < 4000; ++board) {
    BountySystem::GenerateSlots(player, board % 8);
    std::set<std::string> texts;
    for (const BountySlotSave& slot : player.bountySlots) {
      // Tasks are told apart by their finished text, so two slots with the same text shrink the
      // set and fail the test.
      texts.insert(slot.flavorText);
      wanted += slot.isWanted;
    }
    ASSERT_EQ(texts.size(), 3);
  }
  // Each of the 8 ranks gets 500 boards. One wanted board in ten gives 400 of 4000, with a
  // standard deviation of about 19, so 60 is a little over three deviations.
  EXPECT_NEAR(wanted, 400, 60);
}

}  // namespace
}  // namespace sixfold
