#include "battle_ui/CelBattle.h"

namespace sixfold {

Vec2 CelBattle::BuffAnchorPosition() const { return EffectAnchorPosition(); }
void CelBattle::SetBenched(bool) {}
void CelBattle::SetBenchSuppressed(bool) {}
void CelBattle::PrepareEntrance() {}
void CelBattle::PlayEntrance(float) {}
void CelBattle::PlayTurnStartEffect() {}
void CelBattle::PlayDissipate(std::function<void()> onComplete) { onComplete(); }
void CelBattle::SetSwapHighlight(bool) {}
void CelBattle::SetSwapSelectable(bool, std::function<void(int)>) {}
void CelBattle::OnPointerClick(const PointerEvent&) {}

}  // namespace sixfold
