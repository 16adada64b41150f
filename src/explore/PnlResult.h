// What a finished level gave.
#pragma once
#include <functional>

#include "explore/LevelSettleResult.h"
#include "shell/UIBase.h"

namespace sixfold {

class PnlResult : public UIBase {
 public:
  // Its confirm button runs the callback, or without one resets the party and returns to the town.
  void Play(LevelSettleResult result, std::function<Task<>()> onConfirm = nullptr);
};

}  // namespace sixfold
