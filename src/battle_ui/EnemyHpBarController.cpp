#include "battle_ui/EnemyHpBarController.h"

namespace sixfold {

void EnemyHpBarController::ShowHpBar(Character*) {}
void EnemyHpBarController::HideHpBar(Character*) {}
void EnemyHpBarController::ClearAll() {}

void CelEnemyHp::SetInfo(const std::string&, int, ElementType) {}
void CelEnemyHp::SetInfoPhase(const std::string&, int, ElementType) {}
void CelEnemyHp::SetRatio(float) {}
void CelEnemyHp::SetSpRatio(float) {}
void CelEnemyHp::LerpRatio(float, float) {}
void CelEnemyHp::LerpSpRatio(float, float) {}
void CelEnemyHp::SetShieldVisible(bool) {}

}  // namespace sixfold
