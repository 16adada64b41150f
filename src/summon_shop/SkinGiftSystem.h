// Packs of a skin, perhaps with its character. None is on offer yet.
#pragma once
#include <string_view>
#include <vector>

namespace sixfold {

struct SkinGiftConfig;

class SkinGiftSystem {
 public:
  static std::vector<const SkinGiftConfig*> GetActiveGifts();  // on offer now
  static bool IsActive(std::string_view giftId);
  static bool HasRedDot(std::string_view giftId);  // not looked at yet
};

}  // namespace sixfold
