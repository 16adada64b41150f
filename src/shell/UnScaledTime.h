// Real time, unaffected by the game's speed. A stall advances it by at most one second.
#pragma once
#include "engine/core/World.h"

namespace sixfold {

class UnScaledTime : public Component {
 public:
  static float time();  // since the start
  static float deltaTime();
  static UnScaledTime* Spawn();

 protected:
  void Update() override;

 private:
  static UnScaledTime* Live() { return Instance ? Instance.Get() : Spawn(); }
  static inline Ref<UnScaledTime> Instance;
  double RealTime = 0, RealDeltaTime = 0;
};

}  // namespace sixfold
