#include "summon_shop/SkinGiftSystem.h"

#include <algorithm>

#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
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

bool SkinGiftSystem::HasRedDot(std::string_view giftId) { return !DataManager::GetPlayerData().IsGiftOpened(giftId); }

}  // namespace sixfold
