/*
 * Checks what the tiles of a slime run do to the party, the player's purse and the run's record.
 * Random outcomes are either steered, so that the next rolls are known, or drawn thousands of
 * times and judged by their range or share. HP is held both by the party's members and by the
 * run's TeamStates, so the spring and trap tests look at both after a rule has run.
 */
#include <map>

#include "slime/SlimeTest.h"

namespace sixfold {
namespace {

using SlimeTiles = SlimeTest;

// The two rolls of the next chest, each from 0 to 99.
void SteerChest(int tier, int kind) {
  // The && fixes the order of the draws: the tier comes from the first roll and the kind from the
  // one after it.
  SteerSlimeStream("Chest", [&](CommittedRng rng) { return rng.Range(0, 100) == tier && rng.Range(0, 100) == kind; });
}

TEST_F(SlimeTiles, AChestPaysByTierKindAndRow) {
  // Neighbouring rolls show where one reward gives way to the next: with tier 99, kind 59 still
  // pays points and kind 60 pays gold.
  const struct {
    int tier, kind, row;
    LootEntry reward;
  } cases[] = {{99, 59, 30, LootEntry::SlimePoints(121)},
               {99, 60, 48, LootEntry::Gold(161)},
               {29, 85, 30, LootEntry::Crystal(50)},
               {30, 95, 7, LootEntry::ChaosCrystal(60)}};
  const int gold = Player().gold, crystal = Player().crystal, chaos = Player().chaosCrystal;
  for (const auto& [tier, kind, row, reward] : cases) {
    SteerChest(tier, kind);
    EXPECT_EQ(Slimes::OpenChest(row).Reward, reward);
  }
  EXPECT_EQ(Data().Points(), 121);
  EXPECT_EQ(Player().gold - gold, 161);
  EXPECT_EQ(Player().crystal - crystal, 50);
  EXPECT_EQ(Player().chaosCrystal - chaos, 60);
}

TEST_F(SlimeTiles, BeyondTheDailyCapAChestPaysPoints) {
  // With 450 of 500 used up, the first chest fills the cap with its 50. The second gets the same
  // rolls and pays 54 points instead.
  Data().TryGrantCappedChaosCrystal(450, 0, 500);
  SteerChest(83, 95);
  EXPECT_EQ(Slimes::OpenChest(5).Reward, LootEntry::ChaosCrystal(50));
  SteerChest(83, 95);
  EXPECT_EQ(Slimes::OpenChest(5).Reward, LootEntry::SlimePoints(54));
}

TEST_F(SlimeTiles, SpringsHealReviveAndAreSpoiledOnce) {
  SlimeRunState& run = NewRun();
  party[0]->attributes.SetHp(1);
  party[1]->attributes.SetMaxHp(5);
  party[1]->attributes.SetHp(0);
  Slimes::SyncTeamStatesFromSlots(run, party);
  // Poisoning twice spoils one spring, not two: the first drink does nothing and the next one
  // heals.
  ApplyPoisonedSpring(run);
  ApplyPoisonedSpring(run);
  EXPECT_EQ(Slimes::ApplySpring(&run, party, ExploreEffectType::FullPartyHp), "泉水受到了污染，没有任何效果……");
  EXPECT_EQ(party[0]->attributes.Hp(), 1);

  Slimes::ApplySpring(&run, party, ExploreEffectType::FullPartyHp);
  EXPECT_EQ(run.TeamStates["GreenSlime"].Hp, party[0]->attributes.MaxHp());
  // Healing leaves a fallen slime at 0. It takes the revive spring to bring it back, here with 2
  // of its 5 HP.
  EXPECT_EQ(run.TeamStates["RedSlime"].Hp, 0);
  Slimes::ApplySpring(&run, party, ExploreEffectType::SlimeReviveSpring);
  EXPECT_EQ(run.TeamStates["RedSlime"].Hp, 2);
  EXPECT_EQ(party[1]->battleAttributes.Hp(), 2);
  Slimes::ApplySpring(&run, party, ExploreEffectType::FullPartySp);
  EXPECT_EQ(run.TeamStates["BlueSlime"].Sp, 100);
}

TEST_F(SlimeTiles, TheEnhancementMovesWeightToGoodEvents) {
  // The shares are percentages for each single type. Per level a good one gains 1.5 and a bad one
  // loses 1, so level 5 gives 12.5 + 7.5 = 20 and 12.5 - 5 = 7.5.
  const struct {
    int level;
    double positive, negative;
  } cases[] = {{0, 12.5, 12.5}, {5, 20, 7.5}, {10, 27.5, 2.5}};
  for (const auto& [level, positive, negative] : cases) {
    Data().SetEnhanceLevel(SlimeEnhanceType::PositiveEvent, level);
    std::map<SlimeEventType, double> percent;
    for (int i = 0; i < 50000; ++i) {
      // One draw of 50000 is 0.002 percent, so the shares add up to 100.
      percent[Slimes::RollEventType(Slimes::GetEventRng())] += 0.002;
      ASSERT_TRUE(MerchantCost() >= 100 && MerchantCost() <= 500);
    }
    // A type that was never rolled has no entry, and the loop below would pass it over unnoticed.
    ASSERT_EQ(percent.size(), 8u);
    for (const auto& [type, share] : percent) {
      const double expected = Slimes::IsPositiveEvent(type)   ? positive
                              : Slimes::IsNegativeEvent(type) ? negative
                                                              : 12.5;
      EXPECT_NEAR(share, expected, 0.7) << ToName(type) << " at " << level;
    }
  }
}

TEST_F(SlimeTiles, ATeleportLandsInTheConeBeforeTheBoss) {
  SlimeRunState& run = NewRun();
  for (int i = 0; i < 3000; ++i) {
    ApplyRandomTeleport(run, Slimes::GetEventRng());
    const ExploreTileType type = run.Map->GetTile(run.PlayerPos.x, run.PlayerPos.y);
    ASSERT_TRUE(type != ExploreTileType::Empty && type != ExploreTileType::Boss);
  }
}

TEST_F(SlimeTiles, ATrapFellsNobodyAndACurseStopsAtLevelOne) {
  SlimeRunState& run = NewRun();
  // The damage stops at 1 HP, and a member already at 0 stays there.
  const int before[] = {3, 1, 0}, after[] = {2, 1, 0};
  for (size_t i = 0; i < 3; ++i) party[i]->attributes.SetHp(before[i]);
  ApplyPartyDamage(run, party);
  for (size_t i = 0; i < 3; ++i) EXPECT_EQ(party[i]->attributes.Hp(), after[i]);
  EXPECT_EQ(run.TeamStates["GreenSlime"].Hp, 2);

  // With a single member the random pick has no choice. The second curse tells the same text but
  // leaves level 1 as it is.
  SlimeRunState& alone = NewRun({"Slime"});
  alone.TeamStates["Slime"].Level = 2;
  for (int i = 0; i < 2; ++i)
    EXPECT_EQ(ApplyMemberLevelDown(alone, Slimes::GetEventRng()), "史莱姆 受到诅咒，等级-1。");
  EXPECT_EQ(alone.TeamStates["Slime"].Level, 1);
}

TEST_F(SlimeTiles, FreeSkillsFillTheSlotsInOrderUntilAllAreKnown) {
  SlimeRunState& run = NewRun({"Slime", "RedSlime"});
  Slimes::EnsureDefaultVaultSkills();
  for (const char* id : {"Slime", "RedSlime"}) {
    const SkillLearnResult learned = ApplyFreeSkillLearn(run, Slimes::GetEventRng());
    EXPECT_EQ(run.TeamStates[id].GetSkillSlot(2), learned.SkillId);
  }
  // Both members have their free slot filled by now, so a third skill is learned without being
  // equipped.
  EXPECT_FALSE(ApplyFreeSkillLearn(run, Slimes::GetEventRng()).AutoEquipped);
  while (ApplyFreeSkillLearn(run, Slimes::GetEventRng()).NewSkillLearned) continue;
  EXPECT_GE(Data().UnlockedSkillIds().Size(), 50u);
}

TEST_F(SlimeTiles, PointsOfBattlesAndClears) {
  EXPECT_EQ(Slimes::CalcBattlePoints({{.Level = 7}, {.Level = 7}, {.Level = 8}}), 31);
  EXPECT_EQ(Slimes::AwardClearPoints(), 500);
  EXPECT_EQ(Slimes::AwardClearPoints(), 100);
  EXPECT_EQ(Data().Points(), 600);
  // The second stake is twice the first: one more doubling is allowed, and the next is refused.
  EXPECT_TRUE(CanDoubleGamble(13107200));
  EXPECT_FALSE(CanDoubleGamble(26214400));
}

}  // namespace
}  // namespace sixfold
