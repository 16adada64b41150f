/*
 * Registers the battle's classes through one entry point. Scene classes are named directly, while
 * actions and buffs come in groups, each with a registering function of its own. A new group takes
 * effect through this entry point only if its call is added here.
 */
#include "battle/RegisterBattle.h"

#include "battle/BattleScene.h"
#include "battle/EnemyStage.h"
#include "battle/actions/BuffActions.h"
#include "battle/actions/DamageActions.h"
#include "battle/actions/EffectActions.h"
#include "battle/actions/SupportActions.h"
#include "battle/buffs/AttributeBuffs.h"
#include "battle/buffs/Auras.h"
#include "battle/buffs/Controls.h"
#include "battle/buffs/DamageOverTime.h"
#include "battle/buffs/Empowers.h"
#include "battle/buffs/HitReactions.h"
#include "battle/buffs/Marks.h"
#include "battle/buffs/OnHitBuffs.h"
#include "battle/buffs/Passives.h"
#include "battle/buffs/Regeneration.h"
#include "battle/buffs/Shields.h"
#include "battle/buffs/Statuses.h"
#include "battle/buffs/Transformations.h"
#include "battle/buffs/Wards.h"
#include "battle_ai/RegisterBattleAIs.h"
#include "battle_ui/RegisterBattleUi.h"

namespace sixfold {

void RegisterBattleClasses() {
  RegisterClasses<BattleScene, Ally, Enemy, EnemyStage>();

  // These are plain calls, so the linker has to keep each group's code, which it might drop from a
  // static library if nothing referred to it.
  action::RegisterDamageActions();
  action::RegisterBuffActions();
  action::RegisterEffectActions();
  action::RegisterSupportActions();

  buff::RegisterAttributeBuffs();
  buff::RegisterShields();
  buff::RegisterAuras();
  buff::RegisterStatuses();
  buff::RegisterOnHitBuffs();
  buff::RegisterHitReactions();
  buff::RegisterWards();
  buff::RegisterMarks();
  buff::RegisterPassives();
  buff::RegisterControls();
  buff::RegisterDamageOverTime();
  buff::RegisterRegeneration();
  buff::RegisterEmpowers();
  buff::RegisterTransformations();

  // The AIs and the UI classes belong to other folders, which keep their own lists.
  RegisterBattleAIs();
  RegisterBattleUiClasses();
}

}  // namespace sixfold
