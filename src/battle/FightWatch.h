#pragma once
#include "battle/BattleScene.h"

namespace sixfold {

// Remembers the current fight. After a wait, a routine asks it whether that fight is still running: the player may have
// left, and the party may have been restored.
class FightWatch {
 public:
  bool IsOver() const { return fight != Now(); }

 private:
  static Ref<BattleController> Now() {
    const BattleScene* scene = BattleScene::Current();
    return scene ? scene->GetBattleController() : nullptr;
  }
  Ref<BattleController> fight = Now();
};

}  // namespace sixfold
