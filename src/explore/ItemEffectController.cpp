#include "explore/ItemEffectController.h"

namespace sixfold {

void ItemEffectController::Play(Vec2, std::string_view) {}
std::string ItemEffectController::NormalizePath(std::string_view pathOrName) { return std::string(pathOrName); }

}  // namespace sixfold
