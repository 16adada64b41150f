#pragma once

namespace sixfold {

void RegisterBattleClasses();  // fighters, actions, buffs, AIs and the components of battle templates

}  // namespace sixfold
