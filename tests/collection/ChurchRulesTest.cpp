// Devotion, blessings and revival.
#include <gtest/gtest.h>

#include "collection/BlessingSystem.h"
#include "collection/TombSystem.h"
#include "data/CharacterAttributes.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "data/configs/CharacterConfig.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

struct ChurchRulesTest : testing::Test {
  TestGame game{TestGame::Start::Empty};
  PlayerData& player = DataManager::GetPlayerData();
};

TEST_F(ChurchRulesTest, ADonationNeverTakesMoreThanTheLevelNeeds) {
  bool leveledUp;
  player.gold = 250;
  EXPECT_FALSE(BlessingSystem::TryDonate(0, leveledUp));
  EXPECT_FALSE(BlessingSystem::TryDonate(251, leveledUp));
  EXPECT_TRUE(BlessingSystem::TryDonate(200, leveledUp) && !leveledUp);
  // The 200 already donated count towards level 1. All ten levels together need 1,029,800, so
  // 1,029,600 more are taken from here on.
  player.gold = 2'000'000 - 200;
  for (int level = 1; level <= 10; ++level) {
    // The offer exceeds what the level needs. The surplus stays with the player, so the donated
    // amount is back at 0 and does not run on into the next level.
    EXPECT_TRUE(BlessingSystem::TryDonate(999'999, leveledUp) && leveledUp);
    EXPECT_EQ(std::pair(player.devotionLevel, player.devotionDonated), std::pair(level, 0));
  }
  // leveledUp is still true from the loop, so the refusal at the highest level must also reset it.
  EXPECT_FALSE(BlessingSystem::TryDonate(1, leveledUp) || leveledUp);
  EXPECT_EQ(player.gold, 2'000'000 - 1'029'800);
}

TEST_F(ChurchRulesTest, APrayerLastsTenBattlesAndNeverMore) {
  player.SetDevotion(1, 0);
  // A prayer costs 200, so 550 pays for two and the remaining 150 are too few for the third.
  player.gold = 550;
  EXPECT_TRUE(BlessingSystem::TryActivateBlessing(BlessingType::Ice));
  BlessingSystem::ConsumeBattle();
  EXPECT_TRUE(BlessingSystem::TryActivateBlessing(BlessingType::Ice));
  EXPECT_FALSE(BlessingSystem::TryActivateBlessing(BlessingType::Sage));
  EXPECT_EQ(player.gold, 150);
  // The second prayer came with 9 battles left. It fills them up to 10 instead of adding to 19.
  for (int left = 10; left > 0; --left) {
    EXPECT_EQ(player.GetBlessingBattles(BlessingType::Ice), left);
    BlessingSystem::ConsumeBattle();
  }
  EXPECT_TRUE(player.blessingBattles.Empty());
}

TEST_F(ChurchRulesTest, EachBlessingRaisesItsOwnValueAndNoOther) {
  using enum ElementType;
  const char* const raised[] = {"物理攻击力", "魔法攻击力", "火元素伤害", "冰元素伤害", "雷元素伤害",
                                "木元素伤害", "光元素伤害", "暗元素伤害", "速度"};
  player.SetDevotion(4, 0);
  CharacterAttributes battle;
  // With every base value at 100, a bonus in percent reads as the same number of points.
  battle.InitFromAptitude(25, {.Strength = 50, .Intelligence = 50, .Constitution = 50, .Agility = 50});  // 100 each
  for (int i = 0; i < EnumCount<BlessingType>(); ++i) {
    player.blessingBattles = {};
    player.SetBlessingBattles(BlessingType(i), 1);
    // The same attributes are used in all rounds, so applying a blessing must replace the bonus of
    // the round before.
    BlessingSystem::ApplyToBattleAttributes(battle);

    // The order has to follow BlessingType, because i indexes this list, the names and the
    // expected values alike.
    std::vector bonuses{battle.PhysicalAttack() - 100, battle.MagicAttack() - 100};
    for (const ElementType element : {Fire, Ice, Electric, Wood, Light, Dark})
      bonuses.push_back(int(battle.GetElementBonusPercent(element)));
    bonuses.push_back(battle.Speed() - 100);
    std::vector expected(bonuses.size(), 0);
    expected[size_t(i)] = i < 2 ? 18 : 27;
    EXPECT_EQ(bonuses, expected);
    EXPECT_EQ(BlessingSystem::GetEffectDesc(BlessingType(i), 4),
              Format("全员{0}增加<color=#FFE564>{1}%</color>", raised[i], expected[size_t(i)]));
  }
}

TEST_F(ChurchRulesTest, RevivalCostsAHundredGoldALevelOnce) {
  const auto fallen = player.AddServant("Wolf", 25);
  fallen->SetDead(true);
  EXPECT_EQ(TombSystem::GetFallen(), std::vector{fallen});
  player.gold = 2499;
  EXPECT_FALSE(TombSystem::TryRevive(*fallen));
  // 2500 would do for level 25. 5000 leaves enough for a second payment, so the second refusal
  // comes from the servant being alive and not from a lack of gold.
  player.gold = 5000;
  EXPECT_TRUE(TombSystem::TryRevive(*fallen));
  EXPECT_FALSE(TombSystem::TryRevive(*fallen));
  EXPECT_EQ(player.gold, 2500);
  EXPECT_TRUE(TombSystem::GetFallen().empty());
}

}  // namespace
}  // namespace sixfold
