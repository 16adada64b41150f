#include "battle_ui/RegisterBattleUi.h"

#include "battle_ui/BuffIconController.h"
#include "battle_ui/CelBattle.h"
#include "battle_ui/EnemyHpBarController.h"
#include "battle_ui/FloatingTextController.h"
#include "battle_ui/IndicatorController.h"
#include "battle_ui/InstructionController.h"
#include "battle_ui/PnlBattle.h"

namespace sixfold {

void RegisterBattleUiClasses() {
  RegisterClasses<PnlBattle, CelBattle, InstructionController, CelInstruction, IndicatorController, Indicator>();
  RegisterClasses<BuffIconController, CelBuff, EnemyHpBarController, CelEnemyHp, FloatingTextController>();
}

}  // namespace sixfold
