// Packs of a skin, perhaps with its character.
#pragma once
#include <string_view>
#include <vector>

namespace sixfold {

struct SkinGiftConfig;

class SkinGiftSystem {
 public:
  static std::vector<const SkinGiftConfig*> GetActiveGifts();  // those on offer now
  static bool IsActive(const SkinGiftConfig* gift);            // until its skin is the player's
  static bool HasRedDot(std::string_view giftId);              // not looked at yet
};

}  // namespace sixfold
