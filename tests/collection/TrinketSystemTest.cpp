/*
 * Checks the trinket rules against the real configuration and an otherwise empty game: effect
 * values by rank, crafting, upgrading and trading boss cores. The tests set the shared player's
 * progress and currencies, ask for the reason of a refusal, then try the action itself. Because a
 * refused action must cost nothing, the balances at the end also prove the refusals before it. One
 * test runs no action and instead adds up the level and trinket tables.
 */
#include "collection/TrinketSystem.h"

#include <gtest/gtest.h>

#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/configs/LevelConfig.h"
#include "data/configs/TrinketConfig.h"
#include "explore/ExploreData.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

struct TrinketSystemTest : testing::Test {
  // Declared first, since members are initialized in order and the two lookups below come after
  // the game is set up.
  TestGame game{TestGame::Start::Empty};
  PlayerData& player = DataManager::GetPlayerData();
  const TrinketConfig* fang = ConfigManager::GetTrinketConfig("CritLifesteal");  // crimson eyes
};

TEST_F(TrinketSystemTest, ValuesAndDescriptionsFollowTheRank) {
  using enum TrinketEffectType;
  struct Case {
    TrinketEffectType type;
    const char* param;
    int rank;
    float value;
    const char* shown;
  };
  // Ranks are clamped to 0 through 6, so -3 reads as 0 and 9 gives 10 + 5 * 6 = 40. The shield
  // multiplies instead: 100 * 1.5^5 = 759.375. The slime stats run from the first number to the
  // second, so rank 3 is halfway between 5 and 20. Luck is a range, 2 + 1 * 3 to 5 + 2 * 3, whose
  // value is the upper end. Missing or unreadable parameters give 0.
  for (const Case& c : {
           Case{GoldBonus, "10,5", 2, 20, "20"},
           {GoldBonus, " 10 , 5 ", -3, 10, "10"},
           {GoldBonus, "10,5", 9, 40, "40"},
           {GoldBonus, "10", 1, 0, "0"},
           {GoldBonus, "10,x", 1, 0, "0"},
           {BattleStartTauntShield, "100,1.5", 5, 759.375f, "759.4"},
           {SlimeTeamPrimaryStats, "5,20", 3, 12.5f, "12.5"},
           {SlimeTeamPrimaryStats, "5,20", 6, 20, "20"},
           {FirstRoundLuck, "2,5,1,2", 3, 11, "5~11"},
           {FirstRoundLuck, "2,5", 3, 0, "0"},
       }) {
    TrinketConfig config;
    config.effectType = c.type, config.effectParam = c.param, config.description = "{0}";
    EXPECT_FLOAT_EQ(TrinketSystem::GetEffectValue(&config, c.rank), c.value) << c.param;
    EXPECT_EQ(TrinketSystem::FormatDescription(&config, c.rank), c.shown) << c.param;
    // Only one value is supplied, so a text that asks for a second comes back with its
    // placeholders untouched.
    config.description = "{0} of {1}";
    EXPECT_EQ(TrinketSystem::FormatDescription(&config, c.rank), "{0} of {1}");
  }
}

TEST_F(TrinketSystemTest, CraftingIsRefusedInOrderThenTakesTenCores) {
  EXPECT_EQ(TrinketSystem::GetCraftError(nullptr), "无效的饰品");
  // The laurel is owned here, yet the answer is that it is exclusive: that reason comes before the
  // one for a trinket already crafted.
  player.UnlockTrinket("SlimeLaurel");
  EXPECT_EQ(TrinketSystem::GetCraftError(ConfigManager::GetTrinketConfig("SlimeLaurel")), "该饰品只能通过专属玩法解锁");
  player.highestClearedLevel = fang->unlockLevel - 1;
  EXPECT_EQ(TrinketSystem::GetCraftError(fang), "推进主线后可解锁");
  player.highestClearedLevel = fang->unlockLevel;
  player.AddBossCore(CoreType::CrimsonEye, 9);
  EXPECT_EQ(TrinketSystem::GetCraftError(fang), "Boss核心不足");
  EXPECT_FALSE(TrinketSystem::Craft(fang));
  // The refused attempt left its 9 cores alone, so 9 + 12 - 10 = 11 remain at the end.
  player.AddBossCore(CoreType::CrimsonEye, 12);
  EXPECT_TRUE(TrinketSystem::Craft(fang));
  EXPECT_EQ(TrinketSystem::GetCraftError(fang), "该饰品已合成");
  EXPECT_EQ(player.GetTrinketRank("CritLifesteal"), 0);
  EXPECT_EQ(player.GetBossCoreCount(CoreType::CrimsonEye), 11);
}

// A new recipe shows a red dot, which must not send a beginner to the smith for nothing.
TEST_F(TrinketSystemTest, ABeginnerHasTheCoresWhenARecipeOpens) {
  constexpr int kCoresOfABoss = 4, kLastLevel = 14;
  for (const TrinketConfig* trinket : ConfigManager::GetAllTrinketConfigs()) {
    if (trinket->exclusiveUnlock || trinket->unlockLevel > kLastLevel) continue;
    int found = 0, spent = 0;
    // Both ends count, because clearing the unlock level itself opens the recipe and brings its
    // cores.
    for (int level = 0; level <= trinket->unlockLevel; ++level)
      if (ConfigManager::GetLevelConfig(ToText(level))->coreType == trinket->coreType) found += kCoresOfABoss;
    // The recipe competes with those of the same core that opened no later, itself included. Two
    // such recipes cost 20 cores, which takes five bosses at 4 each.
    for (const TrinketConfig* other : ConfigManager::GetAllTrinketConfigs())
      if (!other->exclusiveUnlock && other->coreType == trinket->coreType && other->unlockLevel <= trinket->unlockLevel)
        spent += TrinketSystem::kCoreCost;
    EXPECT_GE(found, spent) << trinket->trinketId;
  }
}

TEST_F(TrinketSystemTest, SixUpgradesCostWhatTheTableSaysAndReachTheWearer) {
  EXPECT_EQ(TrinketSystem::GetUpgradeError(fang), "尚未合成该饰品");
  const auto wearer = DataManager::GetExploreData().GetSlots()[0];
  player.UnlockTrinket("CritLifesteal");
  player.EquipTrinket("CritLifesteal", wearer->UID());
  // Trying the upgrade after asking for the reason shows that both agree and that a refusal leaves
  // the amounts as they were.
  const auto expectRefusal = [&](const std::string& why) {
    EXPECT_EQ(TrinketSystem::GetUpgradeError(fang), why);
    EXPECT_FALSE(TrinketSystem::Upgrade(fang));
  };
  struct Step {
    int gate, crystal, gold;
  };
  for (const auto [gate, crystal, gold] :
       {Step{0, 50, 1000}, {10, 100, 2500}, {20, 200, 5000}, {40, 400, 10000}, {60, 800, 20000}, {80, 1600, 30000}}) {
    // Each step starts one short of everything, then mends one lack at a time. The order of the
    // messages is therefore fixed: level, cores, crystals, gold.
    player.highestClearedLevel = gate - 1;
    player.crystal = crystal - 1;
    player.gold = gold - 1;
    expectRefusal(Format("通关第 {0} 关后可强化", gate));
    ++player.highestClearedLevel;
    expectRefusal("Boss核心不足");
    player.AddBossCore(CoreType::CrimsonEye, 10);
    expectRefusal("水晶不足");
    ++player.crystal;
    expectRefusal("金币不足");
    ++player.gold;
    EXPECT_TRUE(TrinketSystem::Upgrade(fang));
    // The amounts were exact, so nothing is left over to help the next step past its refusals.
    EXPECT_EQ(player.gold + player.crystal + player.GetBossCoreCount(CoreType::CrimsonEye), 0);
  }
  expectRefusal("已达到最高阶级");
  // The rank is read through the wearer's slot, not from the player, so the upgrades must have
  // reached the equipped copy.
  EXPECT_EQ(DataManager::GetExploreData().GetSlots()[0]->TrinketRank(), 6);
}

TEST_F(TrinketSystemTest, TwoCoresBuyOneOfAnotherKind) {
  using enum CoreType;
  // Three cores pay for one exchange and leave 1, too few for the second.
  player.AddBossCore(HardShell, 3);
  EXPECT_FALSE(TrinketSystem::Exchange(HardShell, HardShell));
  EXPECT_TRUE(TrinketSystem::Exchange(HardShell, LightFeather));
  EXPECT_FALSE(TrinketSystem::Exchange(HardShell, LightFeather));
  EXPECT_EQ(player.GetBossCoreCount(HardShell), 1);
  EXPECT_EQ(player.GetBossCoreCount(LightFeather), 1);
}

}  // namespace
}  // namespace sixfold
