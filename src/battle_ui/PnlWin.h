// What a won battle gave.
#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "battle/ExpSystem.h"
#include "data/LootEntry.h"
#include "explore/LevelSettleResult.h"
#include "shell/UIBase.h"

namespace sixfold {

class PnlWin : public UIBase {
 public:
  // Its confirm button leads on: to the level's result after a boss, else back to the exploration.
  void Play(std::vector<MemberExpResult> expResults, std::optional<LevelSettleResult> settleResult, bool isBossWin,
            std::vector<LootEntry> battleLoot, std::function<Task<>()> onConfirm = nullptr);
};

}  // namespace sixfold
