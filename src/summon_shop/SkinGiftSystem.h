// Packs of a skin, perhaps with its character.
#pragma once
#include <string_view>
#include <vector>

#include "roster/RankSystem.h"

namespace sixfold {

struct SkinGiftConfig;

class SkinGiftSystem {
 public:
  static std::vector<const SkinGiftConfig*> GetActiveGifts();  // those on offer now
  static bool IsActive(const SkinGiftConfig* gift);            // until its skin is the player's

  static bool IsOpened(std::string_view giftId);  // its panel was opened once
  static bool HasRedDot(std::string_view giftId) { return !IsOpened(giftId); }
  static void MarkOpened(std::string_view giftId);

  // Unlocks the skin and gives the character, or else the chaos crystals. It does not check IsActive. The result only
  // means something for a gift that gives the character.
  static AcquireResult Redeem(const SkinGiftConfig* gift);
};

}  // namespace sixfold
