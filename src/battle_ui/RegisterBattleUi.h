#pragma once

namespace sixfold {

void RegisterBattleUiClasses();

}  // namespace sixfold
