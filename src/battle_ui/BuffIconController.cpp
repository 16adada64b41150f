#include "battle_ui/BuffIconController.h"

namespace sixfold {

void BuffIconController::RefreshBuffIcons(Character*, const std::vector<Ref<Buff>>&) {}
void BuffIconController::ClearBuffIcons(Character*) {}
void BuffIconController::ClearAll() {}

void CelBuff::SetData(const Sprite*, int) {}

}  // namespace sixfold
