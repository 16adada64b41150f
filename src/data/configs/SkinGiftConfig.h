#pragma once
#include "data/configs/Config.h"

namespace sixfold {

// A gift pack: a skin, perhaps with its character and some chaos crystals.
struct SkinGiftConfig : Config {
  std::string giftId = "XXX_Gift";
  std::string giftName = "礼包名";
  std::string characterId = "XXX";
  std::string skinId = "XXX_Skin1";
  int unlockClearedLevel = 0;
  int bonusChaosCrystal = 0;
  bool giveCharacter = false;
  bool delisted = false;  // no longer offered
  std::string sloganSpritePath;
  std::string iconPath;
  Color textColor = kClear;
  SIXFOLD_CONFIG((giftId, GiftId), (giftName, GiftName), (characterId, CharacterId), (skinId, SkinId),
                 (unlockClearedLevel, UnlockClearedLevel), (bonusChaosCrystal, BonusChaosCrystal),
                 (giveCharacter, GiveCharacter), (delisted, Delisted), (sloganSpritePath, SloganSpritePath),
                 (iconPath, IconPath), (textColor, TextColor))
};

}  // namespace sixfold
