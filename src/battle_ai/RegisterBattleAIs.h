#pragma once

namespace sixfold {

void RegisterBattleAIs();  // by the keys that characters' records name

}  // namespace sixfold
