// The battle's overlays show nothing as long as there is no battle.
#include "battle_ui/BuffIconController.h"
#include "battle_ui/EnemyHpBarController.h"
#include "battle_ui/FloatingTextController.h"
#include "battle_ui/PnlBattle.h"
#include "battle_ui/PnlSpCutin.h"
#include "engine/core/World.h"

namespace sixfold {

// The arguments are ignored and nothing is kept, so the hide and clear calls below have nothing to
// undo and may come in any order.
void FloatingTextController::ShowText(Vec2, const std::string&, Color, Vec2, float, std::optional<Color>) {}
void BuffIconController::RefreshBuffIcons(Character*, const std::vector<Ref<Buff>>&) {}
void BuffIconController::ClearBuffIcons(Character*) {}
void BuffIconController::ClearAll() {}
void EnemyHpBarController::ShowHpBar(Character*) {}
void EnemyHpBarController::HideHpBar(Character*) {}
void EnemyHpBarController::ClearAll() {}
// The co_return makes this a coroutine, which a caller can start like a real cut-in; it ends
// without waiting for anything.
Routine PnlSpCutin::Play(Ref<Character>, std::string, std::string, std::string) { co_return; }
Routine PnlSpCutin::PlayReveal(std::string, std::string, std::string, std::function<void()>) { co_return; }
void PnlSpCutin::SkipCurrent() {}
UIBase* PnlBattle::FindCell(const std::string&) const { return nullptr; }

}  // namespace sixfold
