/*
 * Passes the battle interface's component classes to RegisterClasses, in three groups: the battle
 * panel with its cells and indicators, the overlays over the characters, and the cut-in, result
 * and formation panels.
 */
#include "battle_ui/RegisterBattleUi.h"

#include "battle_ui/BuffIconController.h"
#include "battle_ui/CelBattle.h"
#include "battle_ui/CelExpBar.h"
#include "battle_ui/EnemyHpBarController.h"
#include "battle_ui/FloatingTextController.h"
#include "battle_ui/FormationSlot.h"
#include "battle_ui/IndicatorController.h"
#include "battle_ui/InstructionController.h"
#include "battle_ui/PnlBattle.h"
#include "battle_ui/PnlFormation.h"
#include "battle_ui/PnlLevelUp.h"
#include "battle_ui/PnlLose.h"
#include "battle_ui/PnlSpCutin.h"
#include "battle_ui/PnlWin.h"
#include "battle_ui/ResultCrest.h"
#include "battle_ui/RewardWell.h"

namespace sixfold {

// Some classes, such as CelInstruction and CelBuff, have no include of their own here and come in
// with another class's header.
void RegisterBattleUiClasses() {
  RegisterClasses<PnlBattle, CelBattle, InstructionController, CelInstruction, IndicatorController, Indicator,
                  TargetBody>();
  RegisterClasses<BuffIconController, CelBuff, EnemyHpBarController, CelEnemyHp, FloatingTextController>();
  RegisterClasses<PnlSpCutin, PnlWin, ResultCrest, RewardWell, CelExpBar, PnlLose, PnlLevelUp, PnlFormation,
                  FormationSlot>();
}

}  // namespace sixfold
