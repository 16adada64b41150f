// What a finished level gave.
#pragma once
#include <functional>

#include "explore/LevelSettleResult.h"
#include "shell/UIBase.h"

namespace sixfold {

class PnlResult : public UIBase {
 public:
  // The order in which rewards are shown; gems that are alike stand together.
  static std::vector<LootEntry> BuildRewardEntries(const LevelSettleResult& result);
  static std::vector<LootEntry> BuildSoulGemEntries(const std::vector<std::string>& uids);
  // Its confirm button runs the callback, or without one resets the party and returns to the town.
  void Play(LevelSettleResult result, std::function<Task<>()> onConfirm = nullptr);
};

}  // namespace sixfold
