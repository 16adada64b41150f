#include "summon_shop/SkinGiftSystem.h"

namespace sixfold {

std::vector<const SkinGiftConfig*> SkinGiftSystem::GetActiveGifts() { return {}; }
bool SkinGiftSystem::IsActive(std::string_view) { return false; }
bool SkinGiftSystem::HasRedDot(std::string_view) { return false; }

}  // namespace sixfold
