/*
 * Follows skin gifts from the level that opens them to their redemption, and checks what is paid
 * out when one is redeemed. The gifts come from the game's configuration, and the player's level
 * and crystals are set and read directly.
 */
#include "summon_shop/SkinGiftSystem.h"

#include <gtest/gtest.h>

#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/configs/SkinGiftConfig.h"
#include "engine/platform/TemporaryData.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

class SkinGifts : public testing::Test {
 protected:
  // Declared before the game, so it is set up first and outlives it.
  TemporaryData data;
  TestGame game{TestGame::Start::Empty};
  PlayerData& player = DataManager::GetPlayerData();
};

TEST_F(SkinGifts, AGiftIsOfferedFromItsLevelUntilItsSkinIsOwned) {
  const SkinGiftConfig* gift = ConfigManager::GetSkinGiftConfig("InternMage_Gift");
  player.highestClearedLevel = 2;
  EXPECT_TRUE(SkinGiftSystem::GetActiveGifts().empty());
  player.highestClearedLevel = 3;
  EXPECT_TRUE(SkinGiftSystem::HasRedDot(gift->giftId));
  // Opening the gift clears its red dot but leaves the gift on offer.
  SkinGiftSystem::MarkOpened(gift->giftId);
  EXPECT_FALSE(SkinGiftSystem::HasRedDot(gift->giftId));
  EXPECT_EQ(SkinGiftSystem::GetActiveGifts(), std::vector{gift});
  SkinGiftSystem::Redeem(gift);
  EXPECT_EQ(player.ChaosCrystal(), gift->bonusChaosCrystal);
  EXPECT_TRUE(SkinGiftSystem::GetActiveGifts().empty());
}

TEST_F(SkinGifts, AGiftWithItsCharacterPaysNoBonus) {
  SkinGiftConfig gift = *ConfigManager::GetSkinGiftConfig("Seravine_Gift");
  // The bonus is set on a copy, so a balance of 0 at the end shows that it was held back and not
  // that there was none.
  gift.bonusChaosCrystal = 50;
  EXPECT_TRUE(SkinGiftSystem::Redeem(&gift).Servant);
  // The character is already there the second time, so a shadow comes instead.
  EXPECT_EQ(SkinGiftSystem::Redeem(&gift).Outcome, AcquireOutcome::ChaosShadowGained);
  EXPECT_EQ(player.ChaosCrystal(), 0);
}

}  // namespace
}  // namespace sixfold
