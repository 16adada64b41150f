#pragma once
#include "battle/BattleScene.h"

namespace sixfold {

// Remembers the fight in which it was made. What waits asks afterwards whether that fight still goes on: the player may
// have left it, and the party been restored.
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
