/*
 * Checks the rules by which the player's data changes: currencies, levels, items, servants with
 * their gems and trinkets, daily counters, progress and random streams. The fixture gives each of
 * its tests a new player, and within a test the steps build on each other, so their order matters.
 * Most tests mix valid calls with refused ones and then compare the state, which shows that a
 * refusal left nothing half done. Tests that need item data replace the configuration for their
 * own duration.
 */
#include "data/PlayerData.h"

#include <gmock/gmock.h>

#include "data/LootEntry.h"
#include "data/Servant.h"
#include "data/SoulGem.h"
#include "data/configs/ConfigTables.h"

namespace sixfold {
namespace {

using testing::ElementsAre;
using testing::Pair;

struct PlayerDataTest : testing::Test {
  PlayerData player;
};

TEST_F(PlayerDataTest, SpendsOnlyWhatIsThere) {
  // One row per currency, so that the same steps run through each set of methods. A new currency
  // needs only a row here.
  struct Currency {
    void (PlayerData::*add)(int);
    bool (PlayerData::*spend)(int);
    int (PlayerData::*balance)() const;
    LootType reward;
  };
  const Currency currencies[] = {
      {&PlayerData::AddGold, &PlayerData::SpendGold, &PlayerData::Gold, LootType::Gold},
      {&PlayerData::AddCrystal, &PlayerData::SpendCrystal, &PlayerData::Crystal, LootType::Crystal},
      {&PlayerData::AddChaosCrystal, &PlayerData::SpendChaosCrystal, &PlayerData::ChaosCrystal, LootType::ChaosCrystal},
      {&PlayerData::AddSweepTicket, &PlayerData::SpendSweepTicket, &PlayerData::SweepTicket, LootType::SweepTicket},
      {&PlayerData::AddIdleTicket, &PlayerData::SpendIdleTicket, &PlayerData::IdleTicket, LootType::IdleTicket},
      {&PlayerData::AddDemonBlood, &PlayerData::SpendDemonBlood, &PlayerData::DemonBlood, LootType::DemonBlood},
      {&PlayerData::AddChaosEssence, &PlayerData::SpendChaosEssence, &PlayerData::ChaosEssence, LootType::ChaosEssence},
      {&PlayerData::AddEssenceRefundStone, &PlayerData::SpendEssenceRefundStone, &PlayerData::EssenceRefundStone,
       LootType::EssenceRefundStone}};
  // In the first round 10 is added and amount becomes 11. The granted 1 makes the balance 11,
  // adding -5 is ignored, and spending 0 or -5 succeeds without effect. Spending 12 fails, so 11
  // remains, which is amount again.
  int amount = 10;
  for (const auto& [add, spend, balance, reward] : currencies) {
    (player.*add)(amount++);  // another one each time: no two share a balance
    player.Grant({.Type = reward, .Count = 1});
    (player.*add)(-5);
    EXPECT_TRUE((player.*spend)(0) && (player.*spend)(-5));
    EXPECT_FALSE((player.*spend)(amount + 1));
    EXPECT_EQ((player.*balance)(), amount);
  }
  // Spending the exact balance is allowed. It also empties the gold before the overflow check.
  for (const auto& [add, spend, balance, reward] : currencies) EXPECT_TRUE((player.*spend)((player.*balance)()));

  // The sum stops at INT_MAX; it must not wrap to a negative balance.
  player.AddGold(INT_MAX);
  player.AddGold(INT_MAX);
  EXPECT_EQ(player.Gold(), INT_MAX);
  // Cores are counted by type. The failed attempt to spend 3 must leave both, or the last line
  // could not spend 2.
  player.Grant(LootEntry::BossCore(CoreType::HardShell, 2));
  EXPECT_FALSE(player.SpendBossCore(CoreType::HardShell, 3) || player.SpendBossCore(CoreType::CrimsonEye, 1));
  EXPECT_TRUE(player.SpendBossCore(CoreType::HardShell, 2));
}

TEST_F(PlayerDataTest, DayLevelsRaiseThePlayerAndNightLevelsDoNot) {
  EXPECT_EQ(player.PlayerLevel(), 1);
  EXPECT_EQ(player.MarkLevelCleared("5"), (PlayerLevelUpResult{1, 5}));
  // None of these raises level 5: night levels don't count, 3 is lower, and "12x" must not be read
  // as 12.
  for (const char* id : {"5N", "3", "9N", "Test", "", "12x"})
    EXPECT_FALSE(player.MarkLevelCleared(id).LeveledUp()) << id;
  // Level 4 was never marked, but clearing 5 includes the day levels below it. Night levels don't
  // work that way: 9N is marked, and 4N is still open.
  EXPECT_TRUE(player.IsLevelCleared("4"));
  EXPECT_FALSE(player.IsLevelCleared("6") || player.IsLevelCleared("4N") || player.IsLevelCleared("Test") ||
               player.IsLevelCleared(""));
  // The result is the mask of newly won stars, not their number. Only three bits count, so 0b1011
  // becomes 3. Of 6 (0b110), bit 1 is already there, so 4 is new. Together they make 7, which is
  // three stars.
  EXPECT_EQ(player.RecordLevelStars("4N", 0b1011), 3);
  EXPECT_EQ(player.RecordLevelStars("4N", 6), 4);
  EXPECT_EQ(player.GetLevelStarCount("4N"), 3);
  EXPECT_TRUE(player.IsLevelCleared("4N"));
  // The player's level stops at 100.
  player.MarkLevelCleared("150");
  EXPECT_EQ(player.PlayerLevel(), 100);
}

TEST_F(PlayerDataTest, TheBackpackTakesWhatFits) {
  const ConfigOverride configs(
      {{"Assets/Configs/ItemConfigs/T.json",
        R"([{"itemId": "A", "maxStack": 5, "price": 7}, {"itemId": "B", "maxStack": 5, "price": 1},
                                     {"itemId": "C", "maxStack": 5, "price": 10, "sellPrice": 9}])"}});
  // The capacity counts kinds of items, not pieces; maxStack limits the pieces of each kind.
  player.backpackCapacity = 2;
  EXPECT_TRUE(player.TryAddToBackpack("A", 2));
  // 2 + 5 exceeds the stack of 5, and then nothing is added, not even the 3 that would fit.
  EXPECT_FALSE(player.TryAddToBackpack("A", 5));
  // A has room for 3 of its 5, so 2 go to the warehouse. Unknown has no configuration and goes
  // there too, as does C, which would be a third kind. The empty id is dropped. B is listed twice
  // and ends at 2, not 3, because the later entry counts.
  EXPECT_TRUE(
      player.AddAllToBackpackOverflowWarehouse({{"A", 5}, {"Unknown", 1}, {"B", 1}, {"C", 1}, {"", 4}, {"B", 2}}));
  EXPECT_THAT(player.backpack, ElementsAre(Pair("A", 5), Pair("B", 2)));
  EXPECT_THAT(player.warehouse, ElementsAre(Pair("A", 2), Pair("Unknown", 1), Pair("C", 1)));

  // Moves are cut to what is there and to what fits, and return the number moved. The warehouse
  // then holds 7 of A, of which one stack of 5 goes back.
  EXPECT_EQ(player.MoveBackpackToWarehouse("A", 99), 5);
  EXPECT_EQ(player.MoveWarehouseToBackpack("A", 6), 5);
  EXPECT_EQ(player.MoveWarehouseToBackpack("C", 1), 0) << "a third kind";
  EXPECT_EQ(player.MoveWarehouseToBackpack("A", -1), 0);
  EXPECT_FALSE(player.ConsumeBackpackItem("A", 6));
  // Using up the last piece removes the entry, which frees its place for another kind.
  EXPECT_TRUE(player.ConsumeBackpackItem("A", 5));
  EXPECT_THAT(player.backpack, ElementsAre(Pair("B", 2)));

  // Without a sellPrice an item sells for half its price, rounded down but at least 1: 7 gives 3,
  // and 1 gives 1. C uses its own 9.
  for (const auto& [item, price] : {std::pair("A", 3), {"B", 1}, {"C", 9}, {"Unknown", 0}})
    EXPECT_EQ(player.GetSellPrice(item), price);
  player.warehouse = {{"A", 2}, {"C", 1}};
  // A sale is all or nothing: one C is missing, so the A stays too. Sales take from the warehouse,
  // not from the backpack.
  EXPECT_FALSE(player.SellItems({{"A", 1}, {"C", 2}}) || player.SellItems({}) || player.SellItems({{"A", -1}}));
  EXPECT_TRUE(player.SellItems({{"A", 2}, {"C", 1}}));
  EXPECT_EQ(player.Gold(), 15);
  // 3 of A cost 21 with 15 gold at hand. 400000000 of them cost 2800000000, more than an int
  // holds; a wrapped, negative total would look affordable.
  EXPECT_FALSE(player.BuyItems({{"A", 3}}) || player.BuyItems({{"A", 400000000}}) || player.BuyItems({{"Unknown", 1}}));
  // 2 * 7 + 1 uses up the 15 gold. Purchases go to the warehouse, and a count of 0 leaves no
  // entry.
  EXPECT_TRUE(player.BuyItems({{"A", 2}, {"B", 1}, {"C", 0}}));
  EXPECT_EQ(player.Gold(), 0);
  EXPECT_THAT(player.warehouse, ElementsAre(Pair("A", 2), Pair("B", 1)));
}

TEST_F(PlayerDataTest, WhoLeavesLeavesItsGemsAndTrinket) {
  const std::string first = player.AddServant("InternMage", 3)->uid, second = player.AddServant("Wolf", 1)->uid;
  EXPECT_NE(first, second);
  EXPECT_TRUE(player.codexStats.Find("Wolf")->unlocked);
  // The empty uid stands for a gem that nobody wears, so asking for the gems of "" must not find
  // the third one.
  for (const std::string& wearer : {first, second, std::string()}) {
    player.AddSoulGem(SoulGem::Create(2, 3, SoulGemAffixType::Luck, ElementType::Fire));
    player.soulGems.back()->SetEquipped(wearer);
  }
  EXPECT_EQ(player.GetSoulGemInSlot(first, 2), player.soulGems[0]);
  EXPECT_TRUE(player.GetEquippedSoulGems("").empty());

  for (const char* trinket : {"A", "B"}) player.UnlockTrinket(trinket);
  // A trinket has one wearer and a servant one trinket. A moves from first to second, then B takes
  // its place, so only B is worn.
  EXPECT_TRUE(player.EquipTrinket("A", first) && player.EquipTrinket("A", second) && player.EquipTrinket("B", second));
  EXPECT_THAT(player.trinketWearers, ElementsAre(Pair("B", second)));
  EXPECT_FALSE(player.EquipTrinket("C", first) || player.EquipTrinket("A", ""));
  // Six upgrades are possible; the seventh fails, as does one of a trinket that isn't unlocked.
  for (int rank = 0; rank < 6; ++rank) EXPECT_TRUE(player.UpgradeTrinketRank("A"));
  EXPECT_FALSE(player.UpgradeTrinketRank("A") || player.UpgradeTrinketRank("C"));

  EXPECT_FALSE(player.RemoveServantByUID("nobody"));
  // Unknown uids are skipped and not counted. Only the tie to the servant ends: the trinket stays
  // unlocked and the gem stays in the list.
  EXPECT_EQ(player.RemoveServantsByUIDs({second, "nobody"}), 1);
  EXPECT_TRUE(player.trinketWearers.Empty() && player.IsTrinketUnlocked("B"));
  EXPECT_TRUE(player.soulGems[0]->IsEquipped());
  EXPECT_FALSE(player.soulGems[1]->IsEquipped());
}

TEST_F(PlayerDataTest, TheRosterIndexAnswersAsASearchDoes) {
  const std::vector<std::string> uids{player.AddServant("InternMage", 3)->uid, player.AddServant("Wolf", 1)->uid,
                                      "not in the roster", "", "unknown"};
  // These are positions in uids: three gems for the first servant, one for a wearer outside the
  // roster and one for nobody. The second servant has none.
  for (const int wearer : {0, 3, 2, 0, 0}) {
    player.AddSoulGem(SoulGem::Create(2, 3, SoulGemAffixType::Luck, ElementType::Fire));
    player.soulGems.back()->SetEquipped(uids[size_t(wearer)]);
  }
  const auto answers = [&] {
    std::vector<std::pair<std::shared_ptr<Servant>, std::vector<std::shared_ptr<SoulGem>>>> all;
    for (const std::string& uid : uids) all.emplace_back(player.GetServantByUID(uid), player.GetEquippedSoulGems(uid));
    return all;
  };
  const auto searched = answers();
  {
    // Nothing calls the index; it works by existing until the end of the block. It has to give the
    // same objects in the same order as the plain search.
    const PlayerData::RosterIndex index(player);
    EXPECT_EQ(answers(), searched);
  }
  // With the index gone, a changed wearer has to be seen at once. A leftover index would still
  // find no gem for the second servant.
  player.soulGems[0]->SetEquipped(uids[1]);
  EXPECT_THAT(player.GetEquippedSoulGems(uids[1]), ElementsAre(player.soulGems[0]));
}

TEST_F(PlayerDataTest, EachDayStartsItsCountersAnew) {
  player.MarkFreeSummonUsed(19676);
  // An earlier day counts as used as well, so a clock that is set back gives no second free
  // summon.
  EXPECT_TRUE(player.IsFreeSummonUsedToday(19676) && player.IsFreeSummonUsedToday(19675));
  EXPECT_FALSE(player.IsFreeSummonUsedToday(19677));

  player.AddBountyFreeRefreshUsedToday(1);
  player.AddBountyFreeRefreshUsedToday(1);
  EXPECT_EQ(player.GetBountyFreeRefreshUsedToday(1), 2);
  EXPECT_EQ(player.GetBountyFreeRefreshUsedToday(2), 0);
  player.AddDemonTrialUsedToday(2, true);
  player.AddDemonTrialUsedToday(2, false);
  EXPECT_EQ(player.GetDemonTrialUsedToday(2), 2);
  EXPECT_EQ(player.GetDemonTrialFreeUsedToday(2), 1);
  EXPECT_EQ(player.GetDemonTrialFreeUsedToday(1), 0) << "an earlier day is another day too";

  player.MarkLordFirstWinUsed("X", 5);
  // The order of these checks matters. An empty id changes nothing, so X is still found on day 5.
  // Asking for X on day 6 starts a new day and clears the list, so even day 5 has no entry
  // afterwards.
  EXPECT_FALSE(player.IsLordFirstWinUsedToday("", 6));
  EXPECT_TRUE(player.IsLordFirstWinUsedToday("X", 5));
  EXPECT_FALSE(player.IsLordFirstWinUsedToday("X", 6) || player.IsLordFirstWinUsedToday("X", 5));

  for (uint8_t card = 0; card < 5; ++card)
    player.SetMonthlyCardExpiryDay(card, 10 + card), player.SetMonthlyCardClaimDay(card, 20 + card);
  // Cards 2 and 3 keep both days, card 1 only its claim day, and card 4 neither. What isn't kept
  // reads as 0.
  for (const auto& [card, expiry, claim] : {std::array{1, 0, 21}, {2, 12, 22}, {3, 13, 23}, {4, 0, 0}}) {
    EXPECT_EQ(player.GetMonthlyCardExpiryDay(uint8_t(card)), expiry);
    EXPECT_EQ(player.GetMonthlyCardClaimDay(uint8_t(card)), claim);
  }
}

TEST_F(PlayerDataTest, KeepsProgressWithinItsBounds) {
  EXPECT_EQ(player.ActivateSummonPool("P", 1000, 500), 1500);
  EXPECT_EQ(player.ActivateSummonPool("P", 1200, 500), 2000) << "extended from its end";
  EXPECT_EQ(player.ActivateSummonPool("P", 5000, 500), 5500) << "over, and started again";
  // A duration of 0 activates nothing and returns 0, and a huge one stops at INT64_MAX without
  // wrapping.
  EXPECT_EQ(player.ActivateSummonPool("P", 5000, 0), 0);
  EXPECT_EQ(player.ActivateSummonPool("P", 5000, INT64_MAX), INT64_MAX);

  // The rank is held within 0 to 7 and the masks to five bits (31). Claimed bits need their
  // achieved bit: 4 has none in common with 3, so 0 remains.
  player.SetAdventureState(9, 255, 255);
  EXPECT_THAT((std::array{player.adventureRank, player.adventureAchievedMask, player.adventureClaimedMask}),
              ElementsAre(7, 31, 31));
  player.SetAdventureState(-1, 3, 4);
  EXPECT_THAT((std::array{player.adventureRank, player.adventureAchievedMask, player.adventureClaimedMask}),
              ElementsAre(0, 3, 0));

  // Index 7 is out of range and gets no entry of its own, but its phase 3 still raises the overall
  // best.
  player.UpdateDemonTrialBestPhase(7, 3);
  player.UpdateDemonTrialBestPhase(6, 2);
  EXPECT_EQ(player.DemonTrialBestPhase(), 3);
  EXPECT_EQ(player.GetDemonTrialBestPhase(7), -1);
  EXPECT_EQ(player.GetDemonTrialBestPhase(6), 2);
  player.AddDemonTrialGradeClaimed(-1);
  EXPECT_EQ(player.GetDemonTrialGradeClaimed(-1), 0);

  player.SetDevotion(12, -5);
  EXPECT_EQ(player.DevotionLevel(), 10);
  player.SetBlessingBattles(BlessingType::Fire, 3);
  // Setting 0 battles removes the entry, so no finished blessing stays in the list.
  player.SetBlessingBattles(BlessingType::Fire, 0);
  EXPECT_TRUE(player.blessingBattles.Empty());

  player.MarkCodexMilestoneClaimed("A", 1, 5);
  // None of these pairs may set a bit. The extreme values would overflow if the bit were computed
  // before the range check.
  for (const auto& [track, index] : {std::pair(2, 0), {0, -1}, {0, 31}, {1, INT_MAX}, {INT_MIN, 0}})
    player.MarkCodexMilestoneClaimed("A", track, index);
  EXPECT_EQ(player.GetCodexStat("A")->claimedMask, 1 << 11);
  EXPECT_TRUE(player.IsCodexMilestoneClaimed("A", 1, 5));
  EXPECT_FALSE(player.IsCodexUnlocked("B"));
  EXPECT_TRUE(player.codexStats.Contains("B")) << "asking makes an entry";

  player.MarkPrologueSeen(CrystalChoice::Light);
  player.MarkPrologueTrialDone();
  // Choosing anew takes back the finished trial.
  player.MarkPrologueSeen(CrystalChoice::Dark);
  EXPECT_FALSE(player.PrologueTrialDone());
  player.UnlockSkin("A", "");
  player.MarkGuideCompleted("");
  EXPECT_TRUE(player.unlockedSkins.Empty() && player.completedGuides.Empty());
}

TEST(Servant, FollowsItsConfiguration) {
  const auto first = Servant::Create("InternMage", 4), second = Servant::Create("InternMage", 4);
  EXPECT_NE(first->uid, second->uid);
  EXPECT_EQ(first->GetAptitude(AttributeKey::Intelligence), 18);
  EXPECT_EQ(first->initialAptSum, 76);
  // Each servant owns its skill list: clearing one must reach neither the other servant nor the
  // configuration.
  first->skillIds.clear();
  EXPECT_FALSE(second->skillIds.empty());
  first->SetRank(3);
  EXPECT_EQ(first->DisplayName(), "见习法师+3");

  // An id without configuration still makes a servant, named after its id.
  const auto stranger = Servant::Create("Nobody", 1);
  EXPECT_EQ(stranger->DisplayName(), "Nobody");
  EXPECT_EQ(stranger->initialAptSum, 0);
  stranger->SetInitialAptSum(9);
  // A sum of 0 doesn't replace the 9, and an aptitude of -5 is stored as 0, so the total below is
  // 9.
  stranger->SetInitialAptSum(0);
  stranger->SetAptitude(AttributeKey::Luck, -5);
  EXPECT_EQ(stranger->initialAptSum + stranger->GetAptitude(AttributeKey::Luck), 9);

  // Slots 6 and -1 are refused. The other two come back in order of slot, not of insertion.
  for (const int slot : {4, 1, 6, -1}) stranger->SetDevoured(slot, {.Slot = slot, .Value = 2});
  EXPECT_EQ(stranger->DevouredCount(), 2);
  EXPECT_EQ(stranger->GetAllDevoured()[0].Slot, 1);
  // Each pair has one index outside the three presets of six slots, so the array must stay as it
  // was.
  for (const auto& [preset, slot] : {std::pair(3, 0), {0, 6}, {-1, 2}}) stranger->SetPresetSlotUid(preset, slot, "gem");
  EXPECT_EQ(stranger->gemPresetUids, decltype(stranger->gemPresetUids)());
  stranger->SetPresetSlotUid(1, 2, "gem");
  EXPECT_EQ(stranger->GetPresetSlotUid(1, 2), "gem");
}

TEST_F(PlayerDataTest, RandomStreamsGoOnFromTheirSavedState) {
  // From state 0, SplitMix64 gives the two outputs below. They are fixed here because another
  // algorithm would continue saved streams differently.
  player.rngStates.Set("A", 0);
  CommittedRng one = player.GetRng("A"), other = player.GetRng("A");
  EXPECT_EQ(one.Next(), 0xE220A8397B1DCDAFu);
  // Each draw writes the new state back to the player at once, so a save made between two draws
  // continues correctly.
  EXPECT_EQ(player.rngStates.Get("A"), 0x9E3779B97F4A7C15u);
  EXPECT_EQ(one.Range(5, 5), 5);
  EXPECT_EQ(one.Range(7, 3), 7);
  EXPECT_EQ(player.rngStates.Get("A"), 0x9E3779B97F4A7C15u) << "an empty range draws nothing";
  EXPECT_EQ(other.Next(), 0x6E789E6AA1B965F4u) << "both handles draw from one sequence";
  // The lower bound can be drawn, the upper one can't. Value stays below 1.
  for (int i = 0; i < 1000; ++i) {
    const int number = one.Range(-3, 4);
    ASSERT_TRUE(number >= -3 && number < 4);
    ASSERT_LT(one.Value(), 1);
  }
  EXPECT_NE(player.GetRng("B").Next(), player.GetRng("C").Next()) << "each starts with a seed of its own";
}

}  // namespace
}  // namespace sixfold
