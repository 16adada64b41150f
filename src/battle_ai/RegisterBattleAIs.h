#pragma once

namespace sixfold {

void RegisterBattleAIs();  // adds the check of AI keys to the data check

}  // namespace sixfold
