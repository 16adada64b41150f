#pragma once

namespace sixfold {

void RegisterBattleClasses();  // fighters, actions, buffs, AIs, and what the battle's templates may name

}  // namespace sixfold
