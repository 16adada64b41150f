#include "battle_ui/FloatingTextController.h"

namespace sixfold {

void FloatingTextController::ShowFloatingText(Vec2, const std::string&, Color, Vec2, float, std::optional<Color>) {}

}  // namespace sixfold
