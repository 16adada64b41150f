/*
 * Decides which skin gifts are on offer and hands over their contents. A gift is on offer while it
 * is not delisted, the player has cleared the required level and the skin is still locked, so the
 * unlock in Redeem also ends the offer. Opened marks are kept in the player data, apart from that
 * decision.
 */
#include "summon_shop/SkinGiftSystem.h"

#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/configs/SkinGiftConfig.h"

namespace sixfold {

std::vector<const SkinGiftConfig*> SkinGiftSystem::GetActiveGifts() {
  std::vector<const SkinGiftConfig*> gifts;
  for (const SkinGiftConfig* gift : ConfigManager::GetSkinGiftConfigs())
    if (IsActive(gift)) gifts.push_back(gift);
  return gifts;
}

bool SkinGiftSystem::IsActive(const SkinGiftConfig* gift) {
  if (!gift || gift->delisted) return false;
  const PlayerData& player = DataManager::GetPlayerData();
  return player.HighestClearedLevel() >= gift->unlockClearedLevel &&
         !player.IsSkinUnlocked(gift->characterId, gift->skinId);
}

bool SkinGiftSystem::IsOpened(std::string_view giftId) { return DataManager::GetPlayerData().IsGiftOpened(giftId); }

void SkinGiftSystem::MarkOpened(std::string_view giftId) {
  // A gift already marked returns early, so reopening it does not dirty the save.
  if (giftId.empty() || IsOpened(giftId)) return;
  DataManager::GetPlayerData().MarkGiftOpened(giftId);
  SaveManager::MarkDirty();
}

AcquireResult SkinGiftSystem::Redeem(const SkinGiftConfig* gift) {
  if (!gift) return {};
  PlayerData& player = DataManager::GetPlayerData();
  player.UnlockSkin(gift->characterId, gift->skinId);
  AcquireResult result;
  if (gift->giveCharacter)
    result = RankSystem::TryAcquire(gift->characterId, 1);
  else
    player.AddChaosCrystal(gift->bonusChaosCrystal);
  SaveManager::MarkDirty();
  return result;
}

}  // namespace sixfold
