// Acquisition, ranks, chaos essence and promotion.
#include "roster/RankSystem.h"

#include <gmock/gmock.h>

#include <numeric>

#include "collection/CodexSystem.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "data/configs/ConfigTables.h"
#include "roster/FusionSystem.h"

namespace sixfold {
namespace {

using testing::ElementsAre;

struct RankSystemTest : testing::Test {
  Servant* Add(const char* id) { return player.AddServant(id, 1).get(); }
  Servant* Monster(int aptitudeSum) {  // its baseline is 300
    Servant* wolf = Add("Wolf");
    wolf->SetAptitude(AttributeKey::Strength, aptitudeSum - 250);
    return wolf;
  }
  ConfigOverride configs{{{"Assets/Configs/CharacterConfigs/Test.json", R"([
      {"characterId": "Mage", "initAttributes": {"Strength": 5, "Intelligence": 15, "Constitution": 50}},
      {"characterId": "Blank"},
      {"characterId": "Phoenix", "race": "Chaos", "initAttributes": {"Strength": 10}},
      {"characterId": "Hybrid", "race": "Monster", "rankBaselineAptSum": 300, "initAttributes": {"Strength": 50, "Luck": 250}},
      {"characterId": "Wolf", "race": "Monster", "initAttributes": {"Strength": 50, "Constitution": 50, "Luck": 200}}])"}}};
  // The comma runs InitData first, and the configs declared above are already in place by then;
  // declared before them, this member would load data without the test's characters.
  PlayerData& player = (DataManager::InitData(), DataManager::GetPlayerData());
};

TEST_F(RankSystemTest, SurplusCopiesBecomeCurrency) {
  for (int i = 0; i < 6; ++i) EXPECT_EQ(RankSystem::TryAcquire("Mage", 1).Outcome, AcquireOutcome::Acquired);
  const AcquireResult seventh = RankSystem::TryAcquire("Mage", 1);
  EXPECT_EQ(std::tuple(seventh.Outcome, seventh.Refund, player.crystal),
            std::tuple(AcquireOutcome::DuplicateHuman, 50, 50));

  // The Phoenix is at rank 2 and dead, yet later copies still go to it as shadows: four are kept,
  // and the fifth turns into one essence.
  const auto phoenix = RankSystem::TryAcquire("Phoenix", 1).Servant;
  phoenix->SetRank(2);
  phoenix->SetDead(true);
  for (int shadows = 1; shadows <= 4; ++shadows) EXPECT_EQ(RankSystem::TryAcquire("Phoenix", 1).ShadowCount, shadows);
  EXPECT_EQ(RankSystem::TryAcquire("Phoenix", 1).Outcome, AcquireOutcome::DuplicateChaos);
  EXPECT_EQ(player.chaosEssence, 1);

  for (int i = 0; i < 9; ++i) EXPECT_TRUE(RankSystem::TryAcquire("Wolf", 1).Servant);
}

TEST_F(RankSystemTest, RanksCostCrystalOrShadows) {
  Servant* mage = Add("Mage");
  // The first two ranks cost 100 and 300, so 399 is one short of both: after the first, 299 remain
  // and the second fails.
  player.crystal = 399;
  EXPECT_EQ(RankSystem::RankUp(mage).CostCrystal, 100);
  EXPECT_EQ(RankSystem::RankUp(mage).FailReason, "水晶不足");
  player.crystal = 300;
  EXPECT_EQ(RankSystem::RankUp(mage).NewRank, 2);
  EXPECT_EQ(player.crystal, 0);
  EXPECT_EQ(CodexSystem::GetProgress("Mage", CodexSystem::kRankTrack), 2);
  EXPECT_EQ(RankSystem::GetHumanRankUpTotalCost(6), 12000);
  mage->SetRank(6);
  EXPECT_EQ(RankSystem::GetRankUpError(mage), "已达到最高阶级");

  Servant* phoenix = Add("Phoenix");
  EXPECT_EQ(RankSystem::GetRankUpError(phoenix), "混沌之影不足");
  player.AddChaosShadow("Phoenix", 1);
  EXPECT_TRUE(RankSystem::RankUp(phoenix).Success);
  EXPECT_FALSE(player.chaosShadows.Contains("Phoenix"));
  // No shadow is left either, so this also shows that death is reported before missing shadows.
  phoenix->SetDead(true);
  EXPECT_EQ(RankSystem::GetRankUpError(phoenix), "阵亡的角色无法升阶");

  Servant* wolf = Add("Wolf");
  // Being dead as well, the Wolf shows that the race is checked before death.
  wolf->SetDead(true);
  EXPECT_EQ(RankSystem::GetRankUpError(wolf), "魔物的阶级由总资质认证，无法直接升阶");
}

TEST_F(RankSystemTest, EssenceGoesInAndComesBack) {
  Servant* mage = Add("Mage");
  EXPECT_TRUE(FusionSystem::IsUndeveloped(mage));
  player.chaosEssence = 2;
  const EssenceResult used = RankSystem::UseChaosEssence(mage);
  EXPECT_EQ(std::accumulate(used.Gains.begin(), used.Gains.end(), 0), 20);
  EXPECT_EQ(used.Gains[3] + used.Gains[4] + used.Gains[5], 0) << "none where the character has none";
  RankSystem::UseChaosEssence(mage);
  // Two essences brought 40 points and this adds 5, so the sum is 115 against an initial 70. The
  // refund takes all 45 off but gives back two essences, nothing for the odd 5.
  mage->SetAptitude(AttributeKey::Luck, 5);
  EXPECT_FALSE(FusionSystem::IsUndeveloped(mage));
  EXPECT_EQ(RankSystem::GetRefundEssenceError(mage), "本源回溯石不足");
  player.essenceRefundStone = 1;
  EXPECT_EQ(RankSystem::RefundChaosEssence(mage).RefundedEssence, 2) << "45 points too many";
  EXPECT_EQ(FusionSystem::GetAptitudeSum(mage), 70);
  EXPECT_EQ(player.chaosEssence, 2);

  // With no aptitudes to follow, the 20 points are spread evenly, three each and the remaining two
  // to the first two attributes, and no further random stream is stored.
  const size_t streams = player.rngStates.Size();
  EXPECT_THAT(RankSystem::UseChaosEssence(Add("Blank")).Gains, ElementsAre(4, 4, 3, 3, 3, 3));
  EXPECT_EQ(player.rngStates.Size(), streams);
}

TEST_F(RankSystemTest, RanksOfLevelsAndEffectiveAptitude) {
  for (const auto& [level, rank] : {std::pair(9, 0), {10, 1}, {39, 2}, {40, 3}, {99, 5}, {100, 6}, {500, 6}})
    EXPECT_EQ(RankSystem::GetRankForLevel(level), rank) << level;

  Servant* mage = Add("Mage");
  for (const auto& [rank, aptitude] : {std::pair(0, 50), {3, 80}, {6, 110}}) {
    mage->SetRank(rank);
    EXPECT_EQ(RankSystem::GetEffectiveAptitude(mage, AttributeKey::Constitution, true), aptitude) << rank;
  }
}

TEST_F(RankSystemTest, MonstersAreHeldDownToTheProgress) {
  // Up to level 99 the values fit three ranks for every full ten in level + 1, but at least 3: 28
  // gives 2 * 3 = 6, 29 gives 3 * 3 = 9.
  for (const auto& [level, cap] :
       {std::pair(-1, 3), {18, 3}, {19, 6}, {28, 6}, {29, 9}, {98, 27}, {99, 30}, {100, 36}, {200, 36}})
    EXPECT_EQ(RankSystem::GetMonsterRankSuppressionCap(level), cap) << level;

  Servant* wolf = Monster(600);
  // Level 10 caps the rank at 3, whose threshold is 300 + 3 * 60 = 480, and 480 of the Wolf's 600
  // points is 0.8. At level 19 the cap is 6 with a threshold of 660, so nothing is cut.
  player.highestClearedLevel = 10;
  EXPECT_FLOAT_EQ(RankSystem::GetMonsterSuppressionRatio(wolf), 0.8f);
  EXPECT_EQ(wolf->GetEffectiveAptitude(AttributeKey::Luck, true), 160);
  EXPECT_EQ(wolf->GetEffectiveAptitude(AttributeKey::Luck, false), 200);
  player.highestClearedLevel = 19;
  EXPECT_EQ(wolf->GetEffectiveAptitude(AttributeKey::Luck, true), 200);
}

TEST_F(RankSystemTest, MonstersAreCertifiedByAptitude) {
  // A baseline of 300 makes each rank cost 60 points: 359 is one short of rank 1, and 3300 gives
  // 3000 / 60 = 50.
  for (const auto& [sum, rank] : {std::pair(0, 0), {300, 0}, {359, 0}, {360, 1}, {419, 1}, {420, 2}, {3300, 50}})
    EXPECT_EQ(RankSystem::GetMonsterEligibleRank(sum, 300), rank) << sum;
  EXPECT_EQ(RankSystem::GetMonsterRankThresholdSum(Monster(300), 2), 420);

  Servant* wolf = Monster(600);
  wolf->SetRank(2);
  // A sum of 600 merits rank 5, and the second argument limits the rise: 4 holds it at 4, 9 lets
  // it reach 5. A limit of 1 doesn't take rank 2 away.
  EXPECT_EQ(RankSystem::AutoCertifyMonsterRank(wolf, 1), 2);
  EXPECT_EQ(RankSystem::AutoCertifyMonsterRank(wolf, 4), 4);
  EXPECT_EQ(RankSystem::AutoCertifyMonsterRank(wolf, 9), 5);
  Servant* hybrid = Add("Hybrid");
  hybrid->SetAptitude(AttributeKey::Strength, 350);
  // The Hybrid also has 600 points, but its config states its own baseline, and a limit of 0
  // doesn't hold it back.
  EXPECT_EQ(RankSystem::AutoCertifyMonsterRank(hybrid, 0), 5);
}

TEST_F(RankSystemTest, PromotionTakesCoresAndEveryThirdTimeBlood) {
  using Material = RankSystem::PromoteMaterial;
  Servant* wolf = Monster(1000);
  const auto next = [&](int rank) { return wolf->SetRank(rank - 1), RankSystem::GetMonsterPromoteMaterial(wolf); };
  // Cores cost three times the new rank, blood as much as the rank itself. Rank 3 still takes
  // cores; of the ranks asked here only 6 takes blood.
  EXPECT_EQ(next(1), (Material{false, CoreType::LightFeather, 3}));
  EXPECT_EQ(next(3), (Material{false, CoreType::LightFeather, 9}));
  EXPECT_EQ(next(6), (Material{true, CoreType::None, 6}));
  EXPECT_EQ(next(7), (Material{false, CoreType::LightFeather, 21}));

  // A sum of 1000 merits rank 11, so only the material can fail here: rank 6 takes 6 blood, and
  // rank 7 then lacks its 21 cores.
  wolf->SetRank(5);
  EXPECT_EQ(RankSystem::PromoteMonster(wolf).FailReason, "魔神之血不足");
  player.demonBlood = 7;
  EXPECT_EQ(RankSystem::PromoteMonster(wolf).NewRank, 6);
  EXPECT_EQ(player.demonBlood, 1);
  EXPECT_EQ(RankSystem::GetMonsterPromoteError(wolf), "Boss核心不足");
  EXPECT_EQ(RankSystem::GetMonsterPromoteError(Monster(359)), "资质尚未达到进阶要求");
  EXPECT_EQ(RankSystem::GetMonsterPromoteError(Add("Mage")), "只有魔物可以参与合成");
}

}  // namespace
}  // namespace sixfold
