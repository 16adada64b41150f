/*
 * Takes one data object through formation, run and end of run, checks how the daily grants count
 * up, and feeds it a damaged save. The tests share nothing, as each builds its own data. A run
 * works on its own slime states, and EndRun decides what returns to the committed ones.
 */
#include "data/SlimeAdventureData.h"

#include <gmock/gmock.h>

namespace sixfold {
namespace {

using testing::ElementsAre;

TEST(SlimeAdventureData, ARunStartsFreshAndLeavesWhatThePlayerChooses) {
  SlimeAdventureData data;
  data.SetFormation({"Slime"}, {});
  data.GetCommittedSlime("Slime").SetSkillSlot(2, "Own");
  data.GetCommittedSlime("Slime").Level = 4;
  const auto play = [&](bool commit) {
    SlimeRunState& run = data.StartNewRun(ExploreMapData::CreateEmpty(1, 1), {});
    SlimeState& slime = *run.TeamStates.Find("Slime");
    EXPECT_EQ(slime.Level, 1);
    EXPECT_EQ(slime.GetSkillSlot(2), "Own");
    slime.Level = 12;
    // The dead slime must not stay dead: after a committed run the committed Hp is -1, not this 0.
    slime.Hp = 0;
    slime.SetSkillSlot(0, "New");
    slime.SetSkillSlot(3, "Nowhere");
    data.EndRun(commit);
  };
  play(false);
  // Without commit the level stays 4 although the run reached 12, yet the skill put in slot 0 is
  // kept.
  EXPECT_EQ(data.GetCommittedSlime("Slime").Level, 4);
  EXPECT_EQ(data.GetCommittedSlime("Slime").GetSkillSlot(0), "New");
  play(true);
  EXPECT_EQ(data.GetCommittedSlime("Slime").Level, 12);
  EXPECT_EQ(data.GetCommittedSlime("Slime").Hp, -1);
  EXPECT_EQ(data.CurrentRun(), nullptr);
}

TEST(SlimeAdventureData, GrantsNoMoreThanTheDaysCap) {
  SlimeAdventureData data;
  EXPECT_EQ(data.TryGrantCappedCrystal(4900, 1, 5000), 4900);
  // 4900 of 5000 are already granted on day 1, so 100 of these 300 fit, and the next call gets 0.
  EXPECT_EQ(data.TryGrantCappedCrystal(300, 1, 5000), 100);
  EXPECT_EQ(data.TryGrantCappedCrystal(300, 1, 5000), 0);
  EXPECT_EQ(data.TryGrantCappedCrystal(300, 2, 5000), 300);
  // A cap of 0 lets gold through in full but blocks chaos crystals.
  EXPECT_EQ(data.TryGrantCappedGold(250, 2, 0), 250);
  EXPECT_EQ(data.TryGrantCappedChaosCrystal(5, 2, 0), 0);
  EXPECT_EQ(data.ToSnapshot().dailyGoldGained, 250);
  data.AddPoints(300);
  data.AddPoints(-500);
  EXPECT_EQ(data.Points(), 0);
}

TEST(SlimeAdventureData, LoadingRepairs) {
  SlimeAdventureSave save;
  ReadJson(
      R"({"points":-1,"enhanceLevels":[3,-2,1],"claimedAchievements":[25,26,-1],"hasPendingTrial":true,"pendingTrialTypeIndex":6,
    "committedSlimes":[{"characterId":""},{"characterId":"Slime"}],"shopPurchaseCounts":[1,2,3,4],
    "hasRun":true,"currentRun":{"frontIds":["Slime"],"hasMap":true,"map":{"width":2,"height":2,"tiles":[{}]}}})",
      save);
  SlimeAdventureData data;
  data.LoadSnapshot(save);
  EXPECT_EQ(data.Points(), 0);
  EXPECT_EQ(data.GetEnhanceLevel(SlimeEnhanceType::RareAptitude), 3);
  EXPECT_EQ(data.GetEnhanceLevel(SlimeEnhanceType::ChestRate), 0);
  EXPECT_THAT(data.ToSnapshot().claimedAchievements, ElementsAre(int(SlimeAchievementId::AttributeLuck)));
  // Type index 6 is out of range, so the pending trial is dropped despite its flag.
  EXPECT_FALSE(data.PendingTrialType());
  EXPECT_EQ(data.ToSnapshot().committedSlimes.size(), 1u);
  EXPECT_EQ(data.GetCommittedSlime("Slime").Hp, -1);
  EXPECT_EQ(data.ShowdownBestGradeEverIndex(), -1);
  ASSERT_TRUE(data.CurrentRun());
  // One tile cannot fill a 2 by 2 map: the map goes, the run stays.
  EXPECT_FALSE(data.CurrentRun()->Map);
}

}  // namespace
}  // namespace sixfold
