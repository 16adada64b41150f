/*
 * Looks up the VIP tiers in the config and settles the daily reward that goes with the player's
 * level. The level, and the day and level of the last claim, are kept in PlayerData; nothing is
 * stored here. TryConsumeDailyReward repeats the test of CanClaim, works out the amounts and
 * records the claim, but leaves the payment to its caller. Redeeming sets the level first and then
 * asks for the day's grant.
 */
#include "collection/VipSystem.h"

#include "collection/MonthlyCardSystem.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/NetworkTimeService.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/configs/VipConfig.h"
#include "shell/UIManager.h"

namespace sixfold {
namespace {

bool TryGetTier(int level, VipTier& tier) {
  const VipConfig* config = ConfigManager::GetVipConfig();
  return config && config->TryGetTier(level, tier);
}

}  // namespace

bool VipSystem::IsValidLevel(uint8_t level) {
  VipTier tier;
  return TryGetTier(level, tier);
}

std::string VipSystem::GetVipName(int level) {
  VipTier tier;
  return TryGetTier(level, tier) && !tier.tierName.empty() ? tier.tierName : Format("VIP{0}", level);
}

bool VipSystem::TryGetReward(int level, int& chaosCrystal, int& chaosEssence) {
  VipTier tier;
  if (const VipConfig* config = ConfigManager::GetVipConfig()) config->TryGetTierAtOrBelow(level, tier);
  chaosCrystal = tier.dailyChaosCrystal;
  chaosEssence = tier.dailyChaosEssence;
  return chaosCrystal > 0 || chaosEssence > 0;
}

bool VipSystem::CanClaim(const PlayerData& player, int today) {
  if (player.VipLevel() <= 0) return false;
  // On a day already claimed, only a risen level opens a second claim: claimed at level 2 and now
  // at 4 passes, claimed at 4 and still at 4 does not.
  if (player.VipClaimDay() >= today) return player.VipClaimLevel() < player.VipLevel();
  int chaosCrystal, chaosEssence;
  return TryGetReward(player.VipLevel(), chaosCrystal, chaosEssence);
}

bool VipSystem::TryConsumeDailyReward(PlayerData& player, int today, int& chaosCrystal, int& chaosEssence) {
  chaosCrystal = chaosEssence = 0;
  if (!CanClaim(player, today) || !TryGetReward(player.VipLevel(), chaosCrystal, chaosEssence)) return false;
  if (player.VipClaimDay() >= today) {
    // Only the difference is paid: with 50 crystals paid at the old level and 80 due at the new
    // one, 30 remain. The floor at 0 keeps a tier that gives less of one kind from taking any
    // back.
    int paidCrystal, paidEssence;
    TryGetReward(player.VipClaimLevel(), paidCrystal, paidEssence);
    chaosCrystal = std::max(0, chaosCrystal - paidCrystal);
    chaosEssence = std::max(0, chaosEssence - paidEssence);
    // A higher tier that adds nothing ends here, before the claim is recorded.
    if (chaosCrystal == 0 && chaosEssence == 0) return false;
  }
  // An activation may carry an earlier day than the last claim; moving the claim back would pay that day twice.
  player.SetVipClaim(std::max(today, player.VipClaimDay()), player.VipLevel());
  return true;
}

std::string VipSystem::Activate(uint8_t level) {
  DataManager::GetPlayerData().SetVipLevel(level);
  SaveManager::MarkDirty();
  return Format("{0}特权已激活，每天进入游戏可领取奖励", GetVipName(level));
}

Task<> VipSystem::RedeemActivate(uint8_t level, int64_t nowUnix) {
  // The level must be set before the grant, or the day's reward would be worked out from the old
  // one.
  UIManager::TellMe(Activate(level));
  co_await MonthlyCardSystem::GrantForDay(DataManager::GetPlayerData(), NetworkTimeService::DayStampFromUnix(nowUnix));
}

}  // namespace sixfold
