#include "explore/PnlResult.h"

namespace sixfold {

void PnlResult::Play(LevelSettleResult, std::function<Task<>()>) {}

}  // namespace sixfold
