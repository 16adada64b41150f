/*
 * Checks how much experience defeated enemies give and how it is spent on levels. CalcGain is
 * tried on its own first. The fixture then settles a battle for a member bound to a servant, and
 * the tests read the steps, the end level and the cap from the result. Both the servant and the
 * member must end with the same level and experience.
 */
#include "battle/ExpSystem.h"

#include <gtest/gtest.h>

#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "engine/core/World.h"

namespace sixfold {
namespace {

std::vector<EnemyExpDrop> Worth(int exp, int level) { return {{.Level = level, .DropExp = exp}}; }

TEST(ExpSystem, StrongerEnemiesGiveMore) {
  // The gain falls as the member outgrows the enemy: 14 at the same level 5, 1 at level 14,
  // nothing from level 15 on.
  const std::pair<int, int> cases[] = {{3, 28}, {5, 14}, {7, 11}, {14, 1}, {15, 0}, {90, 0}};  // of level 5, worth 10
  for (const auto& [level, gain] : cases) EXPECT_EQ(ExpSystem::CalcGain(level, Worth(10, 5)), gain) << level;
  EXPECT_EQ(ExpSystem::CalcGain(1, Worth(0, 90)), 0);
}

class ExpSettlementTest : public testing::Test {
 protected:
  ExpSettlementTest() {
    DataManager::InitData();
    DataManager::GetPlayerData().MarkLevelCleared("5");
  }
  // The player data is global, so the servants added here are cleared away for the tests that
  // follow.
  ~ExpSettlementTest() override { DataManager::InitData(); }

  // The enemy stands at the member's level and at level 1 gives just what it is worth.
  MemberExpResult Settle(int level, int exp, const std::vector<EnemyExpDrop>& enemies) {
    const auto servant = DataManager::GetPlayerData().AddServant("InternMage", level);
    servant->SetLevelAndExp(level, exp);
    member = CharacterData::Create("InternMage", level, servant->UID());
    member->BindServant(servant, false);
    // The null entry and the Mouse, which has no servant bound, must be passed over, which leaves
    // one result.
    const auto results = ExpSystem::SettleBattleExp({nullptr, CharacterData::Create("Mouse", 1, "x"), member}, enemies);
    EXPECT_EQ(results.size(), 1u);
    EXPECT_EQ(servant->Level(), member->Level());
    EXPECT_EQ(servant->Exp(), member->Exp());
    return results.front();
  }
  World world;
  std::shared_ptr<CharacterData> member;
};

TEST_F(ExpSettlementTest, FillsLevelAfterLevel) {
  const int first = ConfigManager::GetExpToNext(1), second = ConfigManager::GetExpToNext(2);
  // Starting from 40, a gain of first + 10 makes first + 50: level 1 is filled and 50 carries over
  // into level 2.
  const MemberExpResult result = Settle(1, 40, Worth(first + 10, 1));
  ASSERT_EQ(result.Steps.size(), 2u);
  EXPECT_EQ(result.Steps[0].FromExp, 40);
  EXPECT_EQ(result.Steps[0].ToExp, first);
  EXPECT_TRUE(result.Steps[0].LevelUp);
  EXPECT_EQ(result.Steps[1].NeedExp, second);
  EXPECT_EQ(result.Steps[1].ToExp, 50);
  EXPECT_FALSE(result.Steps[1].LevelUp);
  EXPECT_TRUE(result.LeveledUp());
  EXPECT_FALSE(result.IsCapped);
  EXPECT_EQ(member->Level(), 2);
  EXPECT_EQ(member->Exp(), 50);
  EXPECT_EQ(member->BattleAttributes().Hp(), member->BattleAttributes().MaxHp());
}

TEST_F(ExpSettlementTest, NobodyPassesThePlayersLevel) {
  // One step fills level 4; what remains of the 100'000 is dropped at the cap of 5 instead of
  // being kept as experience.
  const MemberExpResult reaching = Settle(4, 0, Worth(100'000, 4));
  EXPECT_EQ(reaching.EndLevel, 5);
  EXPECT_EQ(reaching.Steps.size(), 1u);
  EXPECT_TRUE(reaching.IsCapped);
  EXPECT_FALSE(reaching.IsMaxLevel);
  EXPECT_EQ(member->Exp(), 0);

  // At the cap even the 30 already held are cleared. Without any gain, as in the last line, the
  // result is not marked as capped.
  const MemberExpResult there = Settle(5, 30, Worth(40, 5));
  EXPECT_TRUE(there.Steps.empty());
  EXPECT_TRUE(there.IsCapped);
  EXPECT_EQ(member->Exp(), 0);
  EXPECT_FALSE(Settle(5, 30, {}).IsCapped);
}

}  // namespace
}  // namespace sixfold
